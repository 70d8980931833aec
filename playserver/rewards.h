#pragma once

#include "playserver/world.h"

// Rewards: they are added to the account, and a client is told of them.
namespace playserver
{

// The price in gems of something that can be bought with them, or a denial.
double GemPrice(const Json& cost);
// Takes so many gems, or denies the call.
void SpendGems(Account&, double price);

// Opens one chest. Returns entries for "loot_details". They are in the account already, but for gold, which is the
// party's. A chest type with "forced_win" has an epic item at least in every so many chests.
Json::List OpenChest(const World&, Account&, const Json& chestType, double goldPerSecond);
// The statistic that counts down to the next sure epic item.
std::string SureEpicStat(std::int64_t chestType);

// Rewards as the definitions name them and clients read them: {"award_gems": 50}, {"chest_type_id": 1, "count": 2}.
// Books them and returns them as a client is to be told. It adds them on its side too, mostly without chests:
// amounts.h. In place of what the account has already and can't have twice there are gems.
Json::List Award(const World&, Account&, const Json& rewards);
bool IsOwned(const Account&, const Json& reward); // the account has the reward and can't get it twice

// The id of the item that the account's entry for a place of a hero speaks of.
std::int64_t WornItem(const World&, const Json& worn);

// How many chests of a type the account has.
Json& ChestCount(Account&, std::int64_t type);

// The area of the last boss of an adventure who had a chest: those after him have one yet.
Json& LastBossWithChest(Account&, std::int64_t adventure);

}
