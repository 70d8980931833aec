#pragma once

#include "playserver/world.h"

// Patrons, for whom a party can walk. Influence buys their perks, and each pays in a currency that only his shop takes.
namespace playserver
{

// "patrons" and "patron_perks" as a client reads them, set on an answer.
void TellPatrons(const World&, const Account&, Json& answer);

bool IsUnlocked(const Account&, std::int64_t patron);
bool Admits(const Json& patron, const Json& hero); // both definitions

enum class Purse : std::uint8_t { Influence, Currency };
void AddToPatron(Account&, std::int64_t patron, Purse, double amount);
void SpendFromPatron(Account&, std::int64_t patron, Purse, double amount); // or denies the call
double InfluenceEarned(const Account&, std::int64_t patron);

std::int64_t PerkLevels(const World&, const Account&, std::int64_t patron);
double PerkPrice(const World&, const Account&, std::int64_t perk); // of the next level
bool BuyPerk(const World&, Account&, std::int64_t perk); // one level; false where it can't be bought

// The week's counter for something that can be bought or earned only so often in a week.
Json& CountOfWeek(const World&, Account&, std::int64_t patron, std::string_view name);

// The account's record of a patron who is unlocked; refused otherwise.
Json& GetPatron(Account&, std::int64_t patron);

// How often an item of a patron's shop can still be bought.
std::int64_t LeftInShop(const World&, const Account&, const Json& item);

}
