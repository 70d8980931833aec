/*
 * Declares a quest that is both loaded data and a goal the quest log can track. ReadData fills the
 * fields, and the TrackedGoal overrides answer from them or from the user's own progress.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The order matters: ReadData casts the record's number, 0 to 2, straight to this type.
enum class QuestRarity { Normal, Shiny, Gold };

// A quest of the collections.
class GuideQuestDef : public engine::DataDef, public TrackedGoal
{
public:
    GuideQuestDef();

    void ReadData(const Json& record) override;
    std::int32_t QuestSetID = 0;
    std::vector<std::int32_t> RequiredQuests; // to be completed first
    std::int32_t Difficulty = 0;
    std::int32_t RequiredAmount = 0;
    Symbol Code;
    Symbol Trigger;
    std::string Name;
    std::string Hint;
    std::string Requirements;
    Ref<ChestLootDetails> Reward; // never none
    QuestRarity Gild{};
    GuideQuestSetDef* Set() const;

    std::string Key() const override;
    Quad Value() const override;
    Quad Goal() const override { return RequiredAmount; }
    // Taken from the user's completed quests, not from comparing Value with Goal.
    bool IsComplete() const override;
    engine::GraphicDef* GetQuestLogGraphic() const override;
    std::string GetQuestLogDescription(bool) const override { return Name; }
    std::string QuestLogTrackText() const override;
    std::string QuestLogUntrackText() const override;
    TrackedGoalKind Kind() const override { return TrackedGoalKind::GuideQuest; }
};

}
