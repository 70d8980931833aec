#pragma once

#include "playserver/world.h"

// The currencies that adventures end with. Those of events, gates, trials and seasons don't stay: they are converted
// into those of lasting campaigns.
namespace playserver
{

// "reset_currencies" as a client reads it.
Json::List Favors(const World&, const Account&);

// The account's purse for a currency, or nothing.
Json* FindPurse(Account&, std::int64_t currency);

void EarnFavor(Account&, std::int64_t currency, double amount);

// Whether the currency of this definition is one of a lasting campaign.
bool IsLasting(const Json& currency);

// Whether a party walks for this currency.
bool IsWalkedFor(const World&, const Account&, std::int64_t currency);

// Converts all of a passing currency into a lasting one or, for everyFavor, its full worth into each lasting one that
// it can become. A `bonus` of 0.25 adds a quarter. False when it can't be converted now.
constexpr std::int64_t everyFavor = -1;
bool ConvertFavor(const World&, Account&, std::int64_t from, std::int64_t to, double bonus);

// Undoes the last conversion of a purse, unless something of what it brought is spent.
void TakeBackConversion(Account&, std::int64_t from);

}
