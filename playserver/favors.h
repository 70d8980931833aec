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

// Whether a party walks for this currency.
bool IsWalkedFor(const World&, const Account&, std::int64_t currency);

// What an amount of a passing currency is worth in a lasting one: by itself, and with the bonus of its season.
struct Worth {
    double base = 0, whole = 0;
};
Worth Converted(const World&, const Account&, std::int64_t currency, double amount);

// Into which currencies this one can be converted. Lasting ones can't.
std::vector<std::int64_t> ConvertsTo(const World&, std::int64_t currency);

}
