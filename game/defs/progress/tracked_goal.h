#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// 0,  1.
enum class ChallengeSortType { RecentlyChanged = 0, PercentComplete = 1 };

// The "goal type" of the batch events.
enum class TrackedGoalKind { Challenge, Achievement, GuideQuest };

// What the quest log can follow: ChallengeDef, AchievementDef, GuideQuestDef.
class TrackedGoal : public base::Interface
{
public:
    virtual std::string Key() const;
    virtual Quad Value() const;
    virtual Quad Goal() const;
    virtual bool IsComplete() const;
    virtual SeasonChallengeType GetSeasonChallengeType() const; // none for others
    virtual engine::GraphicDef* GetQuestLogGraphic() const;
    virtual std::string GetQuestLogDescription(bool boldGoalAmount) const;
    virtual std::string QuestLogTrackText() const;
    virtual std::string QuestLogUntrackText() const;
    virtual TrackedGoalKind Kind() const;
};

}
