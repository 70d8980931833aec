#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamDayDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    StreamWeekDef* Week = nullptr;
    std::string Name;
    std::string ClipUrl;
    std::string ClipStillUrl;
    std::string Question;
    std::vector<std::string> RewardTexts;
    std::vector<std::int32_t> RewardGraphicIDs;
    bool RewardIsAvailable = false;
    bool RewardIsDiceRoll = false;
    bool RewardIsClaimed = false;
    std::int32_t RewardDiceRoll = 0;
    bool Future() const;
    bool Locked() const;
    bool Active() const;
    bool Past() const;
    bool Voted() const;
    bool HasClip() const;
    bool ShowNotification() const;
    std::int32_t TimeToDayStarts() const;
    std::int32_t TimeToDayEnds() const;
    std::string GetVoteIndexAnswer(std::int32_t) const;
    std::int32_t GetVoteIndexVotes(std::int32_t) const;
    double GetVoteIndexVotePercent(std::int32_t) const;
    bool GetVoteIndexIsWinner(std::int32_t) const;
    bool GetVoteIndexIsLoser(std::int32_t) const;
    void ClaimReward();
    void UnclaimReward();
    Event<void()> OnVotesChanged;
    Event<void()> OnRewardChanged;
    Event<void()> OnLockedChanged;
    Event<void()> OnStart;
    Event<void()> OnEnd;
    Event<void(std::int32_t)> OnStartTimerUpdated;
    Event<void(std::int32_t)> OnEndTimerUpdated;
};

}
