#pragma once

#include "playserver/world.h"

// What an account can have many of: gems, chests, potions, currencies. Tables name a price or a gift as the client
// reads it, by the thing's own key: {"award_gems": 50}, {"chest_type_id": 1, "count": 3}, {"patron_currency": 20,
// "patron_id": 1}.
namespace playserver
{

// A gift. Also gives what one has once: heroes, skins, feats, familiars. Gold isn't booked: the next save brings it.
void Give(const World&, Account&, const Json& gift);

// Takes the price, or denies the call.
void Pay(Account&, const Json& price);

// A client adds gifts by itself, but not chests: these actions tell how many there are after the gifts.
Json::List ChestCounts(Account&, const Json::List& gifts);

}
