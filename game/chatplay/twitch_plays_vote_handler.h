#pragma once

#include "game/chatplay/vote_data.h"

namespace game
{

// One vote of a chat at a time; each viewer has one voice and may move it. The stream's overlay reads the vote from a
// file. Owned by the TwitchPlaysHandler.
class TwitchPlaysVoteHandler : public base::Object
{
public:
    struct Question {
        std::string Label;
        std::string ExtraHTML = {};
        float Seconds = 0;
        std::vector<VoteData> Options;
        Callback<void(const VoteData* winner)> OnFinish; // none if nobody has voted
        Callback<void(const VoteData&)> CurrentWinnerUpdated = {}; // not for "Yes" and "No"
    };
    void StartVote(Question next); // in place of a running one, which ends without a call

    bool HasActiveVote() const { return !question.Options.empty() && secondsRemaining > 0; }
    void Update(float elapsed);
    void VoteCast(std::string_view voter, std::int32_t option); // does nothing without such an option
    void StopActiveVote() const; // the overlay shows none
    void DropVote(); // without a call

private:
    bool IsYesOrNo() const;
    void UpdateWinner(std::size_t votedFor);
    void VotesUpdated() const;

    Question question;
    std::int32_t voteID = 0;
    Dictionary<std::string, std::int32_t> votes; // by voter
    float secondsRemaining = 0;
    std::int32_t lastSecondsUpdate = 0;
    std::int32_t winningIndex = -1;
};

}
