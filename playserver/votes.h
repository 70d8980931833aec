#pragma once

#include "playserver/world.h"

// The Evening Notice asks something every day of the week. Whoever answers gets a small thing, and a token for the
// stall beside it. Questions and wares stand in the hidden tables "vote_day" and "vote_item".
namespace playserver
{

// "stream_vote_dialog_data"; nothing where there are no questions.
Json VoteData(const World&, const Account&);

}
