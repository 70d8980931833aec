#pragma once

#include "playserver/world.h"

// Offers that come and go by themselves, each a record of a hidden table with its "when": "daily_deal" is a pack that
// can be had once each time, "sale" adds chests to packs, and "promotion" adds items to gold chests. They begin for an
// account once it has completed an adventure.
namespace playserver
{

// The deal whose pack this is, or nothing.
const Json& DealOf(const World&, const Json& pack);
bool IsDealOn(const World&, const Account&, const Json& deal);
bool IsDealTaken(const World&, const Account&, const Json& deal);
void TakeDeal(const World&, Account&, const Json& deal);

// The contents of the pack today, in the form of its definition.
Json::List ContentsOf(const World&, const Account&, const Json& pack);
// The items that come with `count` chests of a type.
Json::List PromotedWith(const World&, const Account&, std::int64_t chestType, std::int64_t count);

// Adds to what a client is told of a pack.
void TellDeal(const World&, const Account&, const Json& deal, Json& pack);
// "current_sales" and "promotions".
void TellSales(const World&, const Account&, Json& answer);

}
