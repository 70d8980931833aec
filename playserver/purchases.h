#pragma once

#include "playserver/world.h"

// Purchases of levels that the client numbers: of blessings, of patron perks. It sends them again when no answer came,
// also together with others.
namespace playserver
{

// Where the account's details list the numbers that were booked.
constexpr std::string_view blessingPurchases = "reset_upgrade_purchases", perkPurchases = "patron_perk_purchases";

// Calls `buy` for each of the `ids` whose purchase hasn't been booked yet. `numbers` has the client's number of each;
// without a number each is new.
void EachNewPurchase(Account&, std::string_view booked, const Json& ids, const Json& numbers,
    const std::function<void(std::int64_t id)>& buy);

std::int64_t LastPurchase(const Account&, std::string_view booked); // the highest number

}
