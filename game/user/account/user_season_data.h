/*
 * Holds the state of one season for one account as plain public values. ReadData loads them, and
 * UserSeasonsHandler changes them between reads and raises the matching events, so writing a field
 * directly tells no listener.
 */
#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// How far the account has come in one season. The server computes all numbers. Owned by the seasons handler.
class UserSeasonData : public base::Object
{
public:
    explicit UserSeasonData(SeasonDef& season) : season(season) { }

    SeasonDef& GetSeasonDef() const { return season; }
    std::int32_t Currency = 0;
    std::int32_t BonusTokens = 0;
    std::int32_t Level = 0;
    std::int32_t LevelXP = 0;
    std::int32_t LevelUpGoal = 0;
    std::int32_t DailyQuestsCompleted = 0;
    std::int32_t SeasonalQuestsCompleted = 0;
    std::int32_t MilestoneQuestsCompleted = 0;
    // LevelXP as a share of LevelUpGoal: 30 of 120 is 0.25. The handler works it out again when it
    // sets the XP.
    float LevelProgress = 0;
    bool HasSeasonPass = false;
    Set<std::int32_t> RewardIDsPurchased;
    engine::SimpleTimeRemaining TimeToStart;
    engine::SimpleTimeRemaining TimeToEnd;
    std::int64_t StartTimeTimestamp = 0;
    std::int64_t EndTimeTimestamp = 0;
    bool SeenStartNotification = false;
    bool SeenNearEndNotification = false;
    std::vector<Ref<SeasonChallengeHistoryDef>> ChallengeHistory; // newest first
    std::vector<bool> DailyQuestsReplaced; // by slot
    bool CanReplaceDailySlot(std::int32_t slotID) const;

    void ReadData(const Json& entry);
    void AddChallengeHistoryRecord(ChallengeDef& completed);

private:
    // A plain reference, so the definition must outlive this object.
    SeasonDef& season;
};

}
