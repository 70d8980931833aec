#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The goals that the player follows in the quest log: challenges, achievements and guide quests.
class UserTrackedChallengeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool IsGoalTracked(const TrackedGoal* goal) const;
    // True if the goal's state changed. Completed goals can't be tracked.
    bool TrackGoal(TrackedGoal* goal, bool fireEvent);
    bool UntrackGoal(TrackedGoal* goal, bool fireEvent);
    // Raise one event for all of them, if any changed.
    bool TrackGoals(std::span<ChallengeDef* const>);
    bool UntrackGoals(std::span<ChallengeDef* const>);

    // The open ones. Untracks achievements and guide quests that turn out to be complete.
    void GetTrackedGoals(std::vector<TrackedGoal*>& addTo);
    void GetRecentlyCompletedGoals(std::vector<TrackedGoal*>& addTo, std::uint32_t withinSeconds,
        const Set<std::string>* excludeKeys = nullptr) const;
    // Order of the quest log, negative: a first.
    std::int32_t CompareGoals(const TrackedGoal& a, const TrackedGoal& b) const;
    static float PercentComplete(const TrackedGoal&); // at most 1

    void ReadData(const Json& details) override;
    void Setup() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFailed() override;

private:
    struct CompletedGoal {
        Ref<TrackedGoal> Goal; // a reload replaces challenges
        std::uint32_t Time;
    };

    const Set<std::int32_t>* TrackedIDs(const TrackedGoal&) const; // of its kind, of a challenge: of its set; or none
    void UntrackInactiveChallenges();
    void GoalChanged(const TrackedGoal&);
    bool GoalCompleted(TrackedGoal&); // whether it was tracked

    void ChallengeSetsReloaded();
    void ChallengeCompleted(ChallengeDef&);
    void ChallengeChanged(ChallengeDef&);
    void AchievementUnlocked(AchievementDef&);
    void AchievementUpdated(AchievementDef&);

    Dictionary<std::int32_t, Set<std::int32_t>> challengeIDs; // by set
    Set<std::int32_t> achievementIDs;
    Set<std::int32_t> guideQuestIDs;
    bool changed = false; // since the last save
    bool changesInSave = false;

    Dictionary<std::string, std::int64_t> lastChanges; // by key, milliseconds
    std::vector<CompletedGoal> completedGoals;
};

}
