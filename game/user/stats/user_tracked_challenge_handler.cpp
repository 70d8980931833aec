/*
 * Remembers which goals the player follows as sets of IDs, one set for each kind, with challenges
 * split further by challenge set. Tracking and untracking edit these sets and raise a flag, which
 * decides whether the next save writes them and which a failed save raises again. Once Setup has
 * subscribed to the user's events, progress on a tracked goal stamps its time for sorting, and
 * completion moves the goal from the tracked IDs to a short list of recently completed ones. The
 * quest log queries read both.
 */
#include "game/user/stats/user_tracked_challenge_handler.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr std::uint32_t secondsKept = 180; // of completed goals

// The cast holds only for challenges, so callers must know the kind first. Challenges without a
// set share the key 0.
std::int32_t SetIDOf(const TrackedGoal& goal)
{
    const ChallengeSetDef* const set = static_cast<const ChallengeDef&>(goal).ChallengeSet;
    return set ? set->ID : 0;
}

// An ID is unique only within its kind. Achievement 7 and guide quest 7 don't clash, because each
// kind has its own set.
std::int32_t IDOf(const TrackedGoal& goal)
{
    switch (goal.Kind()) {
    case TrackedGoalKind::Challenge:
        return static_cast<const ChallengeDef&>(goal).ID;
    case TrackedGoalKind::Achievement:
        return static_cast<const AchievementDef&>(goal).ID;
    case TrackedGoalKind::GuideQuest:
        return static_cast<const GuideQuestDef&>(goal).ID;
    }
    return 0;
}

Set<std::int32_t> ReadIDs(const Json& record, Symbol key)
{
    Set<std::int32_t> ids;
    for (const std::int32_t id : SafeRead::ListInt(record, key))
        ids.Add(id);
    return ids;
}

Json ListOf(const Set<std::int32_t>& ids)
{
    Json::List list;
    for (const std::int32_t id : ids)
        list.push_back(id);
    return list;
}

}

// --- Tracking

const Set<std::int32_t>* UserTrackedChallengeHandler::TrackedIDs(const TrackedGoal& goal) const
{
    switch (goal.Kind()) {
    case TrackedGoalKind::Challenge:
        // Null as long as nothing of this challenge set has been tracked, which IsGoalTracked
        // takes as a no.
        return challengeIDs.Find(SetIDOf(goal));
    case TrackedGoalKind::Achievement:
        return &achievementIDs;
    case TrackedGoalKind::GuideQuest:
        return &guideQuestIDs;
    }
    return nullptr;
}

bool UserTrackedChallengeHandler::IsGoalTracked(const TrackedGoal* goal) const
{
    const Set<std::int32_t>* const ids = goal ? TrackedIDs(*goal) : nullptr;
    return ids && ids->Contains(IDOf(*goal));
}

bool UserTrackedChallengeHandler::TrackGoal(TrackedGoal* goal, bool fireEvent)
{
    // A goal that is tracked already counts as no change: it raises no event and causes no save.
    if (!goal || goal->IsComplete() || IsGoalTracked(goal))
        return false;
    // The first challenge of a set has no entry yet, so TrackedIDs would give null here. The index
    // operator creates the entry. The sets of the other two kinds are members and exist from the
    // start.
    if (goal->Kind() == TrackedGoalKind::Challenge)
        challengeIDs[SetIDOf(*goal)].Add(IDOf(*goal));
    else
        const_cast<Set<std::int32_t>*>(TrackedIDs(*goal))->Add(IDOf(*goal));
    changed = true;
    if (fireEvent)
        ParentUser().EventDispatcher().FireTrackedGoalAdded(*goal);
    return true;
}

bool UserTrackedChallengeHandler::UntrackGoal(TrackedGoal* goal, bool fireEvent)
{
    // This check also turns away null and ensures that TrackedIDs finds a set below. A challenge
    // set that loses its last ID stays in the dictionary as an empty entry.
    if (!IsGoalTracked(goal))
        return false;
    const_cast<Set<std::int32_t>*>(TrackedIDs(*goal))->Remove(IDOf(*goal));
    changed = true;
    if (fireEvent)
        ParentUser().EventDispatcher().FireTrackedGoalRemoved(*goal);
    return true;
}

bool UserTrackedChallengeHandler::TrackGoals(std::span<ChallengeDef* const> goals)
{
    // Counting is what makes this visit every goal. A test such as any_of would stop at the first
    // one tracked and leave out the rest.
    const auto added = std::ranges::count_if(goals, [this](ChallengeDef* goal) { return TrackGoal(goal, false); });
    if (added > 0)
        ParentUser().EventDispatcher().FireTrackedGoalsBatchAdded(TrackedGoalKind::Challenge);
    return added > 0;
}

bool UserTrackedChallengeHandler::UntrackGoals(std::span<ChallengeDef* const> goals)
{
    const auto removed = std::ranges::count_if(goals, [this](ChallengeDef* goal) { return UntrackGoal(goal, false); });
    if (removed > 0)
        ParentUser().EventDispatcher().FireTrackedGoalsBatchRemoved(TrackedGoalKind::Challenge);
    return removed > 0;
}

// --- Reading and saving

void UserTrackedChallengeHandler::ReadData(const Json& details)
{
    const Json& tracked = details["tracked_challenge_details"_sym];
    if (changed || tracked.IsNothing())
        return; // what the player chose since counts
    // Each kind is replaced only if the record has its key. A missing key keeps the present IDs,
    // while an empty list clears them.
    if (tracked.Has("tracked_challenges"_sym)) {
        challengeIDs.Clear();
        for (const Json* set : SafeRead::ListDictStrObj(tracked, "tracked_challenges"_sym))
            challengeIDs[SafeRead::Int(set, "challenge_set_id"_sym)] = ReadIDs(*set, "challenges"_sym);
    }
    if (tracked.Has("tracked_achievements"_sym))
        achievementIDs = ReadIDs(tracked, "tracked_achievements"_sym);
    if (tracked.Has("tracked_guide_quests"_sym))
        guideQuestIDs = ReadIDs(tracked, "tracked_guide_quests"_sym);
}

void UserTrackedChallengeHandler::AddSaveData(Json& save, bool)
{
    // The flag moves to changesInSave, so that a change made while the save is under way raises it
    // anew and goes into the next save.
    changesInSave = std::exchange(changed, false);
    if (!changesInSave)
        return;
    Json::List sets;
    // Sets emptied by untracking are left out. Note that the keys written here differ from those
    // that ReadData expects.
    for (const auto& [setID, ids] : challengeIDs)
        if (!ids.IsEmpty()) {
            Json& set = sets.emplace_back();
            set.Set("challenge_set_id"_sym, setID);
            set.Set("challenges"_sym, ListOf(ids));
        }
    // All three lists go out together even if just one changed, so a list that became empty is
    // written as empty.
    save.Set("tracked_challenge_data"_sym, std::move(sets));
    save.Set("tracked_achievement_data"_sym, ListOf(achievementIDs));
    save.Set("tracked_guide_quest_data"_sym, ListOf(guideQuestIDs));
}

void UserTrackedChallengeHandler::SaveFailed()
{
    // Or-ing keeps a change made since the save was built. If that save held changes, the flag
    // rises again and the next save writes the full lists.
    changed |= std::exchange(changesInSave, false);
}

// --- Progress

void UserTrackedChallengeHandler::Setup()
{
    UntrackInactiveChallenges();
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    events.ChallengeSetsReloaded.Add(Bind<&UserTrackedChallengeHandler::ChallengeSetsReloaded>(this));
    events.ChallengeCompleted.Add(Bind<&UserTrackedChallengeHandler::ChallengeCompleted>(this));
    events.ChallengeChanged.Add(Bind<&UserTrackedChallengeHandler::ChallengeChanged>(this));
    events.AchievementUnlocked.Add(Bind<&UserTrackedChallengeHandler::AchievementUnlocked>(this));
    events.AchievementUpdated.Add(Bind<&UserTrackedChallengeHandler::AchievementUpdated>(this));
}

// Only challenges that are found and inactive go. An ID whose set or definition can't be found
// stays tracked.
void UserTrackedChallengeHandler::UntrackInactiveChallenges()
{
    for (const auto& [setID, ids] : challengeIDs)
        if (const ChallengeSet* const set = ParentUser().ChallengeHandler().GetChallengeSetByID(setID))
            for (const std::int32_t id : ids)
                if (ChallengeDef* const challenge = set->GetChallegeDefByID(id); challenge && !challenge->IsActive())
                    UntrackGoal(challenge, true);
}

void UserTrackedChallengeHandler::ChallengeSetsReloaded()
{
    // Untracking needs the new definitions, while completed challenges still refer to the old ones
    // and are dropped. Completed achievements and guide quests stay.
    UntrackInactiveChallenges();
    std::erase_if(completedGoals,
        [](const CompletedGoal& completed) { return completed.Goal->Kind() == TrackedGoalKind::Challenge; });
}

void UserTrackedChallengeHandler::GoalChanged(const TrackedGoal& goal)
{
    // The stamp isn't removed when the goal is untracked, so a goal that is tracked again sorts by
    // its earlier change until the next one.
    if (IsGoalTracked(&goal))
        lastChanges[goal.Key()] = engine::Utils::GetTimer();
}

void UserTrackedChallengeHandler::ChallengeChanged(ChallengeDef& challenge)
{
    GoalChanged(challenge);
}

void UserTrackedChallengeHandler::AchievementUpdated(AchievementDef& achievement)
{
    GoalChanged(achievement);
}

bool UserTrackedChallengeHandler::GoalCompleted(TrackedGoal& goal)
{
    // A completion can be noticed twice, by its event and by GetTrackedGoals. The first call
    // untracks the goal, so the second ends here and adds no duplicate.
    if (!IsGoalTracked(&goal))
        return false;
    // An entry of time 1000 is kept at 1180 and dropped at 1181. With the clock back at 990 the
    // difference wraps to 4294967286, far above the limit.
    const std::uint32_t now = engine::Utils::NowTime();
    // Unsigned: an entry of the future, after the clock was set back, goes too.
    std::erase_if(completedGoals, [now](const CompletedGoal& completed) { return now - completed.Time > secondsKept; });
    // Added before UntrackGoal raises its event, so that a listener asking for the recently
    // completed goals finds this one.
    completedGoals.push_back({&goal, now});
    UntrackGoal(&goal, true);
    return true;
}

void UserTrackedChallengeHandler::AchievementUnlocked(AchievementDef& achievement)
{
    GoalCompleted(achievement);
}

// The next milestone takes the place of the completed one, before the server says that it has begun.
void UserTrackedChallengeHandler::ChallengeCompleted(ChallengeDef& challenge)
{
    // A challenge that the player didn't follow brings no successor into the quest log.
    if (!GoalCompleted(challenge))
        return;
    const ChallengeSet* const set = ParentUser().ChallengeHandler().GetChallengeSetByID(SetIDOf(challenge));
    if (ChallengeDef* const next = set ? set->GetNextMilestoneChallengeInSameTier(&challenge) : nullptr) {
        // Set before TrackGoal, so that listeners of the added event see the flag.
        next->IsActiveMilestoneChallenge = true;
        TrackGoal(next, true);
    }
}

// --- For the quest log

void UserTrackedChallengeHandler::GetTrackedGoals(std::vector<TrackedGoal*>& addTo)
{
    // Challenges that are complete or inactive are merely left out here and stay tracked. The
    // result is appended unsorted; CompareGoals defines the order.
    for (const auto& [setID, ids] : challengeIDs)
        if (const ChallengeSet* const set = ParentUser().ChallengeHandler().GetChallengeSetByID(setID))
            for (const std::int32_t id : ids)
                if (ChallengeDef* const challenge = set->GetChallegeDefByID(id);
                    challenge && !challenge->Complete && challenge->IsActive())
                    addTo.push_back(challenge);

    // Completed goals are put aside because GoalCompleted removes IDs from the very sets that the
    // loops below walk through. If a listener asks for the list again meanwhile, the inner call
    // handles the remaining ones and the outer loop then finds them untracked.
    std::vector<TrackedGoal*> complete;
    const auto add = [&](TrackedGoal* goal) {
        if (goal)
            (goal->IsComplete() ? complete : addTo).push_back(goal);
    };
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    for (const std::int32_t id : achievementIDs)
        add(definitions.GetAchievementDefByID(id));
    for (const std::int32_t id : guideQuestIDs)
        add(definitions.GetGuideQuestDefByID(id));
    for (TrackedGoal* goal : complete) // last, since listeners may ask for the list
        GoalCompleted(*goal);
}

void UserTrackedChallengeHandler::GetRecentlyCompletedGoals(
    std::vector<TrackedGoal*>& addTo, std::uint32_t withinSeconds, const Set<std::string>* excludeKeys) const
{
    // Old entries are purged only when another goal completes, so the age is checked here as well.
    // With withinSeconds at 60, a goal completed at 1000 is listed up to and including 1060.
    // Asking for more than 180 seconds may miss goals already purged.
    const std::uint32_t now = engine::Utils::NowTime();
    for (const auto& [goal, time] : completedGoals)
        if (now - time <= withinSeconds && !(excludeKeys && excludeKeys->Contains(goal->Key())))
            addTo.push_back(goal);
}

std::int32_t UserTrackedChallengeHandler::CompareGoals(const TrackedGoal& a, const TrackedGoal& b) const
{
    if (a.IsComplete() != b.IsComplete())
        return a.IsComplete() ? -1 : 1;
    // Gives -1 if the first value is greater: for 0.8 against 0.3 it is 0 - 1, which puts a first.
    // Equal values give 0.
    const auto highestFirst = [](auto of, auto other) { return (of < other) - (of > other); };
    if (GameSettings::Instance().TrackedChallengeSortType == ChallengeSortType::PercentComplete)
        return highestFirst(PercentComplete(a), PercentComplete(b));
    // Goals without a stamp get the lowest possible time, so they come after all that have changed
    // and tie among themselves.
    constexpr std::int64_t never = std::numeric_limits<std::int64_t>::min();
    return highestFirst(lastChanges.Get(a.Key(), never), lastChanges.Get(b.Key(), never));
}

// A fraction, not a percentage: 30 of 120 gives 0.25, and 150 of 120 is cut to 1. A goal of zero
// or less counts as reached, which also avoids dividing by zero. The division is done before
// narrowing to float, so only the ratio has to fit.
float UserTrackedChallengeHandler::PercentComplete(const TrackedGoal& goal)
{
    const Quad whole = goal.Goal();
    return whole > 0 ? std::min(1.0f, static_cast<float>(static_cast<double>(goal.Value() / whole))) : 1;
}

}
