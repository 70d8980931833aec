/*
 * Keeps the state of one day of a stream: its clip, its question with votes, its reward and two
 * timers. The phase isn't stored but follows from which timer runs, so reading a record, a timer
 * running out and End can all move the day along. Votes are changed locally through AddVotes until
 * the next read replaces them, and changes to votes or reward raise events. ReadStreamTimer also
 * serves the stream and its weeks.
 */
#include "game/defs/features/stream_day_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/game_text.h"

#include <numeric>

namespace game
{

namespace
{

template <class T>
T At(const std::vector<T>& list, std::int32_t index, T fallback = {})
{
    // A negative index or one past the end gives the fallback, so lists of different lengths can
    // be asked with the same answer index.
    return index >= 0 && static_cast<std::size_t>(index) < list.size() ? list[index] : fallback;
}

void EndTimer(engine::SimpleTimer& timer)
{
    if (timer.Active())
        timer.SetTime(0);
}

}

void ReadStreamTimer(engine::SimpleTimer& timer, const Json& record, Symbol key, engine::SimpleTimerTick done)
{
    // A missing key doesn't pass this test either, so the Has test below is what tells "over now"
    // from "not sent".
    if (const std::int32_t seconds = SafeRead::Int(record, key); seconds > 0)
        timer.Start(float(seconds), std::move(done), engine::Repeat::Once, engine::FrameTime::Real);
    else if (record.Has(key))
        EndTimer(timer);
}

StreamDayDef::StreamDayDef()
{
    // Passes the seconds on to the day's own event, as the timer itself is private.
    startTimer.OnSecondsChanged = Bind(this, [this](std::int32_t seconds) { OnStartTimerUpdated(seconds); });
    endTimer.OnSecondsChanged = Bind(this, [this](std::int32_t seconds) { OnEndTimerUpdated(seconds); });
}

void StreamDayDef::ReadData(const Json& record)
{
    // With the fallback text, ID 3 gives "Day 3".
    Name = base::Concat(Text("day"_sym, "Day"), " ", ID);
    ClipUrl = SafeRead::GetString(record, "clip_url"_sym);
    ClipStillUrl = SafeRead::GetString(record, "clip_still_url"_sym);
    Question = SafeRead::GetString(record, "question"_sym);
    answers = SafeRead::ListString(record, "answers"_sym);
    votes = SafeRead::ListInt(record, "votes"_sym);
    // Two shares, however many answers there are, so after a read the winner and loser tests can
    // hold for the indices 0 and 1 only.
    votePercents = {SafeRead::Double(record, "vote_1_percent"_sym), SafeRead::Double(record, "vote_2_percent"_sym)};
    voteGraphicUrls = SafeRead::ListString(record, "vote_graphic_urls"_sym);
    voteHeroIDs = SafeRead::ListInt(record, "vote_hero_ids"_sym);
    // Raised before the timers and the reward are read, so a handler that asks for those still
    // gets their former state.
    OnVotesChanged();

    ReadStreamTimer(startTimer, record, "starts_in"_sym, Bind<&StreamDayDef::Started>(this));
    ReadStreamTimer(endTimer, record, "ends_in"_sym, Bind<&StreamDayDef::Ended>(this));

    RewardTexts = SafeRead::ListString(record, "reward_texts"_sym);
    RewardGraphicIDs = SafeRead::ListInt(record, "reward_graphic_ids"_sym);
    RewardIsAvailable = SafeRead::Bool(record, "reward_is_available"_sym);
    RewardIsDiceRoll = SafeRead::Bool(record, "reward_is_dice_roll"_sym);
    RewardIsClaimed = SafeRead::Bool(record, "reward_is_claimed"_sym);
    RewardDiceRoll = SafeRead::Int(record["properties"_sym], "dice_roll"_sym);
    OnRewardChanged();
}

void StreamDayDef::Started()
{
    // The start event comes before the lock event, which is the one that the day's week listens
    // to.
    OnStart();
    OnLockedChanged();
}

void StreamDayDef::End()
{
    // The start timer has to end as well: while it runs, Future stays true whatever the end timer
    // says.
    EndTimer(startTimer);
    EndTimer(endTimer);
}

bool StreamDayDef::Voted() const
{
    // The list has a count per answer: 0 and 1 add up to 1 and mean voted, while an empty list
    // means not voted.
    return std::accumulate(votes.begin(), votes.end(), 0) > 0;
}

bool StreamDayDef::ShowNotification() const
{
    // A waiting reward counts in any phase, a missing vote only while the day is active.
    return (Active() && !Voted()) || RewardIsWaiting();
}

std::string StreamDayDef::GetVoteIndexAnswer(std::int32_t index) const
{
    return At<std::string>(answers, index, "Answer 1");
}

std::int32_t StreamDayDef::GetVoteIndexVotes(std::int32_t index) const
{
    return At(votes, index);
}

double StreamDayDef::GetVoteIndexVotePercent(std::int32_t index) const
{
    return At(votePercents, index);
}

std::string StreamDayDef::GetVoteIndexGraphicUrl(std::int32_t index) const
{
    return At(voteGraphicUrls, index);
}

std::int32_t StreamDayDef::GetVoteIndexHeroID(std::int32_t index) const
{
    return At(voteHeroIDs, index);
}

bool StreamDayDef::GetVoteIndexIsWinner(std::int32_t index) const
{
    if (!Past() || index < 0 || static_cast<std::size_t>(index) >= votePercents.size())
        return false;
    const double most = std::ranges::max(votePercents);
    // Index 0 wins with the highest share even if it isn't alone, while another index must hold it
    // alone. At 50 and 50 only index 0 wins; at 40 and 60 index 1 does.
    return votePercents[index] == most && (index == 0 || std::ranges::count(votePercents, most) == 1);
}

bool StreamDayDef::GetVoteIndexIsLoser(std::int32_t index) const
{
    if (!Past() || index < 0 || static_cast<std::size_t>(index) >= votePercents.size())
        return false;
    const double fewest = std::ranges::min(votePercents);
    // Mirrors the winner test, so that a tie gives each answer one role: at 50 and 50 index 0
    // shares the lowest value and isn't the loser, but index 1 is.
    return votePercents[index] == fewest && (index != 0 || std::ranges::count(votePercents, fewest) == 1);
}

void StreamDayDef::AddVotes(std::int32_t answer, std::int32_t count)
{
    // An index outside the list that was last read changes nothing and raises no event.
    if (answer < 0 || static_cast<std::size_t>(answer) >= votes.size())
        return;
    votes[answer] += count;
    OnVotesChanged();
}

void StreamDayDef::SetRewardClaimed(bool to)
{
    RewardIsClaimed = to;
    OnRewardChanged();
}

}
