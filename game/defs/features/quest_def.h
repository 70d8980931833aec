#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Tutorial is set by the tutorial only.
enum class QuestTypes { Collect, Kill, Boss, CollectFromMonster, Tutorial, KillStaticMonsters };

// The task of an area.
class QuestDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    QuestTypes QuestType{};
    std::string Description;
    std::string NPCText;
    std::string ProgressSentence;
    std::string QuestItemName = "Quest Item";
    std::int32_t GoalAmount = 1;
    std::int32_t GoalGraphicID = 1;
    std::int32_t NPCGraphicID = 1;
    std::int32_t QuestItemGraphic = 1;
    Json Properties;
    Set<std::int32_t> MonsterIDs;
    std::string DefaultQuestDesc() const;
    Ref<QuestDef> Copy() const; // the id alone

    // For CollectFromMonster: either monsters that come after so many others, or one of several after a random number.
    std::vector<std::pair<MonsterDef*, std::int32_t>> GivenMonsters;
    std::vector<Ref<MonsterDef>> MonstersToCollect;
    std::pair<std::int32_t, std::int32_t> MonsterToCollectSpawnRange;
    bool UseMonsterAsQuestGoober = false;

private:
    void ReadMonsters();
};

}
