#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class QuestRarity { Normal, Shiny, Gold };

class GuideQuestDef : public engine::DataDef, public TrackedGoal
{
public:
    void ReadData(const Json& record) override;
    std::int32_t QuestSetID = 0;
    std::int32_t Difficulty = 0;
    std::int32_t RequiredAmount = 0;
    Symbol Code;
    Symbol Trigger;
    std::string Name;
    std::string Hint;
    std::string Requirements;
    Ref<ChestLootDetails> Reward;
    QuestRarity Gild{};
    GuideQuestSetDef* Set();
};

}
