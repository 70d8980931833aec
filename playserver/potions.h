#pragma once

#include "playserver/world.h"

// Potions that were drunk. How long one works in a single party is the client's business; what works in all of them is
// timed here.
namespace playserver
{

// Whether a potion works in all parties. Clients drink it by a call of its own, which saves don't count again.
bool IsForAllParties(const Json& potion);

// Drinks `count` of a potion for all parties, one after the other.
void DrinkForAllParties(const World&, Account&, const Json& potion, std::int64_t count);

// The potions that work in a party: "buffs" as a client reads them.
Json::List PotionsIn(const World&, const Account&, const Party&);

// Ends the potions of a party that leaves its adventure, but for those that outlast it.
void EndPotions(const World&, Party&);

// Books the uses that a save tells of. It names all since the program began, with growing numbers.
void TakePotionUses(const World&, const Json& save, Account&);

// Books the potions that a party drank while the player was away: {"3": 2}.
void TakePotionsOfParty(const World&, const Json& uses, Account&);

}
