#pragma once

#include "playserver/world.h"

// The rewards for the levels of a season. They can be claimed until the next season begins; then the account gets those
// that it had reached and not claimed.
namespace playserver
{

// Tells which tiers and rewards are closed for a record of the season, and why.
void TellLocks(const World&, const Json& season, const Json& record, Json& told);
// Tells which rewards come as gems, because the account has them already.
void TellWarnings(const World&, const Account&, const Json& season, Json& told);

// Buys a reward and returns its contents, as a client reads loot. Nothing if it can't be had now.
std::optional<Json::List> BuyReward(const World&, Account&, std::int64_t reward);
// Draws `count` rewards for tokens and returns their ids, or denies the call.
std::vector<std::int64_t> RedeemTokens(const World&, Account&, std::int64_t count, Json::List& loot);

// Gives all unclaimed rewards of seasons whose successor has begun, also for tokens, but for buffs.
void ClaimForPastSeasons(const World&, Account&);

}
