#pragma once

#include "playserver/world.h"

// What the levels of a season pay. Rewards can be claimed until the next season begins; then the account gets what it
// had reached and not claimed.
namespace playserver
{

// Which tiers and rewards are closed for a record of the season, and why.
void TellLocks(const World&, const Json& season, const Json& record, Json& told);
// Which rewards come as gems, because the account has them already.
void TellWarnings(const World&, const Account&, const Json& season, Json& told);

// What a reward holds, as a client reads loot. Nothing if it can't be had now.
std::optional<Json::List> BuyReward(const World&, Account&, std::int64_t reward);
// Draws so many rewards for tokens; their ids. Or denies the call.
std::vector<std::int64_t> RedeemTokens(const World&, Account&, std::int64_t count, Json::List& loot);

// All that is left unclaimed of seasons whose successor has begun, tokens too. Their buffs are over.
void ClaimForPastSeasons(const World&, Account&);

}
