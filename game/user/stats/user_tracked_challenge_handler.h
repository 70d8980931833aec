#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserTrackedChallengeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool IsGoalTracked(const TrackedGoal* goal) const;
    bool TrackGoal(TrackedGoal* goal, bool fireEvent);
    bool UntrackGoal(TrackedGoal* goal, bool fireEvent); // whether it changed; complete ones can't be tracked
    bool TrackGoals(std::span<ChallengeDef* const>);
    bool UntrackGoals(std::span<ChallengeDef* const>); // one batch event when any changed
    void GetTrackedGoals(std::vector<TrackedGoal*>& addTo); // the open ones
    void GetRecentlyCompletedGoals(
        std::vector<TrackedGoal*>& addTo, std::uint32_t withinSeconds, const Set<std::string>* excludeKeys = nullptr);
    // Order of the quest log, negative: a first.
    std::int32_t CompareGoals(const TrackedGoal& a, const TrackedGoal& b);
    static float PercentComplete(const TrackedGoal&); // at most 1
};

}
