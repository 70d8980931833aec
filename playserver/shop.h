#pragma once

#include "playserver/world.h"

// The contents of the shop. A definition is on sale where its own "shop_data" says so: {"categories": ["chest"]}.
namespace playserver
{

// "shop_data": all things on sale, by the shop's categories.
Json ShopData(const World&, const Account&);

// Sets the account's offers on its details or on the shop: packs, gifts, and the time to the next free basket.
void TellOffers(const World&, const Account&, Json& answer);

// Whether such chests are on sale now: those of an event cost its tokens, while it runs.
bool IsChestInShop(const World&, const Account&, const Json& type);
// Whether this pack can be had today: some come by for a few days.
bool IsOffered(const World&, const Account&, const Json& pack);
// Each can be bought once, but the pass of a season each time the season comes, and a daily deal each day.
bool IsBought(const World&, const Account&, const Json& pack);

// Gifts of the hidden table "coupon" for whoever knows their code, or for all that they are "for": "newsletter" for its
// readers, "compensation" for everybody. Each once for an account.
std::vector<const Json*> OpenCoupons(const World&, const Account&, std::string_view madeFor);
bool IsRedeemed(const Account&, const Json& couponId);
Json::List Redeem(const World&, Account&, const Json& coupon); // denied when it was used

// The offer that a dialog points out until the client reports that it was seen: a record of the hidden table
// "spotlight", or null.
const Json* UnseenSpotlight(const World&, const Account&);

// The path of the file that keeps World::shopLooks.
std::string ShopLooksFile(const World&);

// The time between two gifts of a free basket, and the time until the next one. Baskets are records of the hidden table
// "free_item".
std::int64_t SecondsBetween(const Json& basket);
std::int64_t SecondsToFreeItem(const World&, const Account&);

}
