#pragma once

#include "playserver/world.h"

// The Evening Notice asks something every day of the week. A player who answers gets a small thing, and a token for the
// stall beside it. Questions and wares stand in the hidden tables "vote_day" and "vote_item".
namespace playserver
{

constexpr std::string_view videoFolder = "mobile_assets/Videos/"; // of its clips, below the server's address

// "stream_vote_dialog_data"; nothing where there are no questions.
Json VoteData(const World&, const Account&);

// Gives the rewards of earlier weeks that nobody claimed.
void BookVoteRewards(const World&, Account&);

}
