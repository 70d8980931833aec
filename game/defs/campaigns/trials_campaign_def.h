#pragma once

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
    void ReadData(const Json& record) override;
    static constexpr std::int32_t MaxPlayers = 5;
    explicit TrialsCampaignDef(UserTrialsHandler&);
    UserTrialsHandler* Handler = nullptr;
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
    Dictionary<std::int32_t, std::int32_t> ActivePotions;
    std::vector<Ref<AdventureRewardData>> Rewards;
    std::vector<Ref<TrialsPlayerDef>> Players; // seats
    TrialsPlayerDef* HostPlayer = nullptr;
    TrialsPlayerDef* ActivePlayer = nullptr;
    std::vector<TrialsPlayerDef*> FilledPlayers() const;
    std::vector<TrialsRoleDef*> GetOpenRoles() const;
    TrialsPlayerDef* GetRolePlayer(TrialsRoleDef&) const;
    bool IsCurrentPlayersReady() const;
    bool IsAllPlayersReady() const;
    bool IsOver() const;
    std::vector<TrialsSendingStoneDef*> NewSendingStones;
    std::vector<TrialsSendingStoneDef*> OldSendingStones; // newest first
    std::string CampaignName() const;
    TrialsDifficultyDef* DifficultyDef() const;
    float TimeLeftToday() const;
    float TimeLeftWeek() const;
    Quad TotalBonusZhavarrDamage;
    Quad ZhavarrCurrentHealth() const;
    std::int32_t TotalCurrentDPS() const;
    double GetAssaultPartyDPSMult() const;
    bool AssaultPartyDPSMultAtCap() const;
    Event<void(std::int32_t secondsLeft)> OnTodayTimerUpdated;
    Event<void(std::int32_t secondsLeft)> OnWeekTimerUpdated;
    Event<void()> OnTotalDamageUpdated;
    Event<void()> OnZhavarrClientDefeated;
};

}
