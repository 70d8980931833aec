#pragma once

#include "playserver/world.h"

// Things that an account has in amounts: gems, chests, potions, tokens.
namespace playserver
{

// Takes a price, or denies the call. Tables name it as the client reads it, by what is paid: {"soft_currency": 50},
// {"chest_type_id": 1, "count": 3}, {"patron_currency": 20, "patron_id": 1}.
void Pay(const World&, Account&, const Json& price);

// The sum of two amounts of gold. They may be too large for a number: "1.5e400".
std::string SumOfGold(const Json&, const Json&);

// Actions that tell a client the account's new amounts after gifts. `Added` says which gifts the client adds by itself
// when it reads the answer: none, or all but chests, click skins and the pieces of a core.
enum class Added : std::uint8_t { Nothing, AllButChests };
Json::List AmountsAfter(Account&, const Json::List& gifts, Added);

// An answer with gifts that the client shows in its chest dialog, which adds all but the chests.
Json AcceptWith(Account&, Json::List gifts);

}
