#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class QuestTypes { Collect, Kill, Boss, CollectFromMonster, Tutorial, KillStaticMonsters };

class QuestDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    QuestTypes QuestType{};
    std::string Description;
    std::string NPCText;
    std::string ProgressSentence;
    std::string QuestItemName;
    std::int32_t GoalAmount = 0;
    std::int32_t NPCGraphicID = 0;
    std::int32_t QuestItemGraphic = 0;
    Json Properties;
    Set<std::int32_t> MonsterIDs;
    bool UseMonsterAsQuestGoober = false;
    std::string DefaultQuestDesc() const;
    Ref<QuestDef> Copy() const; // the id alone
    std::vector<std::pair<MonsterDef*, std::int32_t>> GivenMonsters;
    std::vector<Ref<MonsterDef>> MonstersToCollect;
    std::pair<std::int32_t, std::int32_t> MonsterToCollectSpawnRange;
};

}
