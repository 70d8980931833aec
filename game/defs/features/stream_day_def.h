#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Starts a timer with the seconds that the server tells. At 0 one that still runs ends in the next pass: timers stand
// still while the machine sleeps. Without a time it goes on.
void ReadStreamTimer(engine::SimpleTimer&, const Json& record, Symbol key, engine::SimpleTimerTick done);

// Its StreamWeekDef sets Week and ID before it reads.
class StreamDayDef : public engine::DataDef
{
public:
    StreamDayDef();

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
    bool Future() const { return startTimer.Active(); }
    bool Locked() const { return Future(); }
    bool Active() const { return !Future() && !Past(); }
    bool Past() const { return !endTimer.Active(); }
    bool Voted() const;
    bool HasClip() const { return !ClipUrl.empty(); }
    bool RewardIsWaiting() const { return RewardIsAvailable && !RewardIsClaimed; }
    bool ShowNotification() const;
    std::int32_t TimeToDayStarts() const { return startTimer.TimeSecondsLeft(); }
    std::int32_t TimeToDayEnds() const { return endTimer.TimeSecondsLeft(); }
    // Text, votes and share of an answer. The first one has the index 0.
    std::string GetVoteIndexAnswer(std::int32_t) const;
    std::int32_t GetVoteIndexVotes(std::int32_t) const;
    double GetVoteIndexVotePercent(std::int32_t) const;
    std::string GetVoteIndexGraphicUrl(std::int32_t) const;
    std::int32_t GetVoteIndexHeroID(std::int32_t) const;
    // Once the day is over. The first answer wins a tie.
    bool GetVoteIndexIsWinner(std::int32_t) const;
    bool GetVoteIndexIsLoser(std::int32_t) const;
    void CastVote(std::int32_t answer) { AddVotes(answer, 1); }
    void UncastVote(std::int32_t answer) { AddVotes(answer, -1); }
    void ClaimReward() { SetRewardClaimed(true); }
    void UnclaimReward() { SetRewardClaimed(false); }
    void End(); // in the next pass, whatever its timers say
    Event<void()> OnVotesChanged;
    Event<void()> OnRewardChanged;
    Event<void()> OnLockedChanged;
    Event<void()> OnStart;
    Event<void()> OnEnd;
    Event<void(std::int32_t)> OnStartTimerUpdated;
    Event<void(std::int32_t)> OnEndTimerUpdated;

private:
    void AddVotes(std::int32_t answer, std::int32_t count);
    void SetRewardClaimed(bool);
    void Started();
    void Ended() { OnEnd(); }

    std::vector<std::string> answers;
    std::vector<std::int32_t> votes; // the user's own
    std::vector<double> votePercents; // of all users
    std::vector<std::string> voteGraphicUrls;
    std::vector<std::int32_t> voteHeroIDs;
    engine::SimpleTimer startTimer;
    engine::SimpleTimer endTimer;
};

}
