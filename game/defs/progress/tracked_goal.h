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

// A goal that the quest log can follow: ChallengeDef, AchievementDef, GuideQuestDef.
class TrackedGoal : public base::Interface
{
public:
    virtual std::string Key() const = 0;
    virtual Quad Value() const = 0;
    virtual Quad Goal() const = 0;
    virtual bool IsComplete() const = 0;
    virtual SeasonChallengeType GetSeasonChallengeType() const { return {}; }
    virtual engine::GraphicDef* GetQuestLogGraphic() const = 0;
    virtual std::string GetQuestLogDescription(bool boldGoalAmount) const = 0;
    virtual std::string QuestLogTrackText() const = 0;
    virtual std::string QuestLogUntrackText() const = 0;
    virtual TrackedGoalKind Kind() const = 0;
};

}
