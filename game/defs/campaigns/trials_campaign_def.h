/*
 * Describes a trials campaign as the client sees it: settings and totals from the server, seats,
 * messages and two countdowns. ReadData replaces the server's part, while the running week timer
 * moves TotalZhavarrDamage on in between. Listeners of the public events can follow those changes
 * without polling. Raw pointers handed out here are borrowed from the campaign or its handler and
 * must not be deleted.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Live state, made and owned by the UserTrialsHandler; its players and messages are read again in place.
class TrialsCampaignDef : public engine::DataDef
{
public:
    static constexpr std::int32_t MaxPlayers = 5;

    explicit TrialsCampaignDef(UserTrialsHandler&);
    void ReadData(const Json& record) override;
    UserTrialsHandler* Handler;
    // Length of a campaign day, which a record may set to something other than 24 hours; the bonus
    // damage of a seat is reckoned from it.
    std::int32_t DaySeconds = 86400;
    std::int32_t DifficultyID = 0;
    std::int32_t CurrentDay = 0;
    std::int32_t PointsBase = 0;
    std::int32_t PointsMax = 0;
    std::int32_t ResetGoalBonus = 0;
    std::int32_t ResetGoalRequirement = 0;
    double PointsVictoryMultiplier = 0;
    double PointsServerHeroMultiplier = 0;
    bool Private = false;
    bool Started = false;
    bool ZhavarrDefeated = false;
    bool RewardsLocked = false;
    bool ResetGoalActive = false;
    std::string JoinCode;
    std::vector<std::string> GameRulesStrings;
    std::vector<std::int32_t> WeekResetGoalBonuses;
    std::vector<bool> WeekResetGoalBonusesEarned;
    // Buff ID to count; both go into GetAssaultPartyDPSMult.
    Dictionary<std::int32_t, std::int32_t> ActivePotions;
    std::vector<Ref<AdventureRewardData>> Rewards;
    std::vector<Ref<TrialsPlayerDef>> Players; // seats
    // Host and active player point into Players, are looked up again with each record and are null
    // when the index matches no seat.
    TrialsPlayerDef* HostPlayer = nullptr;
    TrialsPlayerDef* ActivePlayer = nullptr;
    std::vector<TrialsPlayerDef*> FilledPlayers() const;
    std::vector<TrialsRoleDef*> GetOpenRoles() const;
    TrialsPlayerDef* GetRolePlayer(TrialsRoleDef&) const;
    bool IsCurrentPlayersReady() const;
    bool IsAllPlayersReady() const;
    bool IsOver() const;
    // Unread and read messages, newest first.
    std::vector<TrialsSendingStoneDef*> NewSendingStones;
    std::vector<TrialsSendingStoneDef*> OldSendingStones;
    std::string CampaignName() const;
    TrialsDifficultyDef* DifficultyDef() const;
    float TimeLeftToday() const { return todayTimer.TimeLeft(); }
    float TimeLeftWeek() const { return weekTimer.TimeLeft(); }
    Quad ServerTotalDamageDone;
    Quad TotalZhavarrDamage; // grows each second by TotalCurrentDPS
    // Worked out only when a record is read; it doesn't move with the timers.
    Quad TotalBonusZhavarrDamage;
    Quad ZhavarrCurrentHealth() const;
    std::int32_t TotalCurrentDPS() const;
    double GetAssaultPartyDPSMult() const; // by the players' heroes and potions
    bool AssaultPartyDPSMultAtCap() const;
    Event<void(std::int32_t secondsLeft)> OnTodayTimerUpdated;
    Event<void(std::int32_t secondsLeft)> OnWeekTimerUpdated;
    Event<void()> OnTotalDamageUpdated;
    Event<void()> OnZhavarrClientDefeated; // once, before the server says so

private:
    void ReadPlayers(const Json& record);
    void ReadSendingStones(const Json& record);
    void SumUp();
    TrialsPlayerDef* PlayerAt(std::int32_t seat) const;
    void AddDamage(std::int32_t secondsLeft);

    // Owns the messages that the two public lists point to. A message's position here is its ID.
    std::vector<Ref<TrialsSendingStoneDef>> sendingStones;
    // Sum of the seats' ServerDPS, the base from which TotalCurrentDPS starts.
    std::int32_t serverTotalDPS = 0;
    // The week timer value last counted by AddDamage.
    std::int32_t lastSecondsUpdated = 0;
    engine::SimpleTimer todayTimer;
    engine::SimpleTimer weekTimer;
};

}
