/*
 * Fills one season's account data from a server entry and tells whether a daily quest slot can
 * still be replaced. ReadData overwrites the values on each read, except the two seen flags, which
 * it merges. Between reads, AddChallengeHistoryRecord puts completed challenges into the history,
 * and the next ReadData rebuilds that list from the server's.
 */
#include "game/user/account/user_season_data.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/progress/season_challenge_history_def.h"

namespace game
{

void UserSeasonData::ReadData(const Json& entry)
{
    Currency = SafeRead::Int(entry, "currency"_sym);
    BonusTokens = SafeRead::Int(entry, "bonus_tokens"_sym);
    Level = SafeRead::Int(entry, "level"_sym);
    LevelXP = SafeRead::Int(entry, "level_xp"_sym);
    LevelUpGoal = SafeRead::Int(entry, "level_goal"_sym);
    LevelProgress = SafeRead::Float(entry, "level_progress"_sym);
    HasSeasonPass = SafeRead::Int(entry, "has_season_pass"_sym) == 1;
    DailyQuestsCompleted = SafeRead::Int(entry, "daily_quests_completed"_sym);
    SeasonalQuestsCompleted = SafeRead::Int(entry, "seasonal_quests_completed"_sym);
    MilestoneQuestsCompleted = SafeRead::Int(entry, "milestone_quests_completed"_sym);
    RewardIDsPurchased = SafeRead::IntSet(entry, "rewards_purchased"_sym);
    DailyQuestsReplaced = SafeRead::ListBool(entry, "daily_quests_replaced"_sym);
    TimeToStart.Init(SafeRead::Int(entry, "time_to_start"_sym));
    TimeToEnd.Init(SafeRead::Int(entry, "time_to_end"_sym));
    StartTimeTimestamp = SafeRead::Long(entry, "start_timestamp"_sym);
    EndTimeTimestamp = SafeRead::Long(entry, "end_timestamp"_sym);
    // Notices that were seen since the last save stay seen.
    const Json& seen = entry["user_data"_sym];
    // A local true survives an entry that still says false, and a true from the server is taken
    // over.
    SeenStartNotification = SeenStartNotification || SafeRead::Bool(seen, "seen_start_notif"_sym);
    SeenNearEndNotification = SeenNearEndNotification || SafeRead::Bool(seen, "seen_near_end_notif"_sym);
    // Without clearing, a second read would list the records twice. The server's order is kept.
    ChallengeHistory.clear();
    for (const Json& record : entry["challenge_history"_sym].Items()) {
        ChallengeHistory.push_back(New<SeasonChallengeHistoryDef>());
        ChallengeHistory.back()->ReadData(record);
    }
}

bool UserSeasonData::CanReplaceDailySlot(std::int32_t slotID) const
{
    // Slots outside the list can't be replaced: with three slots, 3 and -1 both give false. The
    // sign is tested before the cast, which would turn -1 into a huge index.
    return slotID >= 0 && static_cast<std::size_t>(slotID) < DailyQuestsReplaced.size()
        && !DailyQuestsReplaced[static_cast<std::size_t>(slotID)];
}

void UserSeasonData::AddChallengeHistoryRecord(ChallengeDef& completed)
{
    const auto record = New<SeasonChallengeHistoryDef>();
    record->ReadChallengeDef(completed);
    // Goes to the front, so the list stays ordered without sorting.
    ChallengeHistory.insert(ChallengeHistory.begin(), record);
}

}
