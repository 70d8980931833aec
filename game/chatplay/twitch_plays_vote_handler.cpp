/*
 * Runs one vote from StartVote until its time is up or it is dropped. VoteCast moves voices
 * between options and updates the leader; Update counts down and finally calls OnFinish. Changes
 * go to a JSON file in the cache, written whole each time. A vote is active while it has options
 * and time left, so taking away the options is enough to end it.
 */
#include "game/chatplay/twitch_plays_vote_handler.h"

#include "base/text.h"
#include "engine/core/util/local_files.h"

namespace game
{

namespace
{

// Writing it as JSON also escapes it, so a quotation mark in a label can't break the file.
std::string Quoted(std::string_view text)
{
    return Json(text).Write();
}

}

std::string VoteData::ToString() const
{
    return base::Concat("{\"label\":", Quoted(Label), ", \"votes\":", NumVotes, "}");
}

void TwitchPlaysVoteHandler::StartVote(Question next)
{
    ++voteID;
    question = std::move(next);
    winningIndex = -1;
    votes.Clear();
    // Read from question, since next has been moved from.
    secondsRemaining = question.Seconds;
    VotesUpdated();
}

void TwitchPlaysVoteHandler::Update(float elapsed)
{
    if (!HasActiveVote())
        return;
    secondsRemaining -= elapsed;
    // Writes once per whole second rather than at each update: 59.9 to 59.2 writes nothing, 58.9
    // does.
    if (const auto seconds = static_cast<std::int32_t>(secondsRemaining); seconds != lastSecondsUpdate) {
        lastSecondsUpdate = seconds;
        VotesUpdated();
    }
    if (HasActiveVote())
        return;
    VotesUpdated();
    // The next vote may begin in the call.
    const Question ended = question;
    // The winner points into the copy, so it stays valid when the callback starts another vote,
    // but only until the call returns.
    ended.OnFinish(winningIndex < 0 ? nullptr : &ended.Options[std::size_t(winningIndex)]);
}

void TwitchPlaysVoteHandler::VoteCast(std::string_view voter, std::int32_t option)
{
    if (!HasActiveVote() || option < 0 || std::size_t(option) >= question.Options.size())
        return;
    const std::string name(voter);
    if (std::int32_t* const before = votes.Find(name)) {
        if (*before == option)
            return;
        --question.Options[std::size_t(*before)].NumVotes;
    }
    votes[name] = option;
    ++question.Options[std::size_t(option)].NumVotes;
    // Needs the new counts, so it comes after both changes.
    UpdateWinner(std::size_t(option));
    VotesUpdated();
}

bool TwitchPlaysVoteHandler::IsYesOrNo() const
{
    return question.Options.size() == 2 && question.Options[0].Label == "Yes" && question.Options[1].Label == "No";
}

void TwitchPlaysVoteHandler::UpdateWinner(std::size_t votedFor)
{
    if (IsYesOrNo()) {
        // "Yes" needs more than three quarters of the voices: 4 of 5 win with 16 > 15, 3 of 4
        // don't with 12 > 12.
        winningIndex = question.Options[0].NumVotes * 4 > std::int32_t(votes.Count()) * 3 ? 0 : 1;
        return;
    }
    const VoteData& option = question.Options[votedFor];
    // A tie keeps the leader, and a further voice for the leader makes no call.
    if (winningIndex >= 0 && question.Options[std::size_t(winningIndex)].NumVotes >= option.NumVotes)
        return;
    winningIndex = std::int32_t(votedFor);
    question.CurrentWinnerUpdated(option);
}

void TwitchPlaysVoteHandler::StopActiveVote() const
{
    engine::LocalFiles::Instance().SaveFileContentsToCache("current_vote_data.json", "{}");
}

void TwitchPlaysVoteHandler::DropVote()
{
    question = {};
    StopActiveVote();
}

void TwitchPlaysVoteHandler::VotesUpdated() const
{
    std::string text = base::Concat("{\"total_seconds\":", question.Seconds, ", \"winning_index\":", winningIndex,
        ", \"extraHTML\":", Quoted(question.ExtraHTML), ",\"vote_label\":", Quoted(question.Label),
        ",\"vote_id\":", voteID, ", \"seconds_left\":", secondsRemaining, ", \"total_votes\":", votes.Count(),
        ", \"votes_data\":[");
    std::string_view separator;
    for (const VoteData& option : question.Options)
        text += base::Concat(std::exchange(separator, ","), " ", option.ToString());
    engine::LocalFiles::Instance().SaveFileContentsToCache("current_vote_data.json", text + "]}");
}

}
