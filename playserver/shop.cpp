/*
 * Decides what the shop shows to an account, whether it has been bought, and what coupons and free
 * baskets it can have. ShopData goes through the definitions, asks IsOffered, IsBought and their
 * helpers about each, and has Offer write the item once and its place in each of its categories;
 * the places are sorted at the end. TellOffers tells of deals, the passing pack and the free
 * basket by the same rules, so a change to those rules shows in both answers. Most of this only
 * reads the account; Redeem changes it.
 */
#include "playserver/shop.h"

#include "base/text.h"
#include "playserver/events.h"
#include "playserver/history.h"
#include "playserver/offers.h"
#include "playserver/rewards.h"
#include "playserver/rounds.h"
#include "playserver/seasons.h"

namespace playserver
{

namespace
{

// Says where to find a kind of ware and how to see that an account has it. With `owned` empty it
// counts as not owned, as for chests; heroes are an exception that IsOwned handles by their type.
struct Ware {
    std::string_view type; // what clients call it
    std::string_view table;
    base::Symbol data; // the part of the definition that holds its "shop_data"
    base::Symbol owned = {}; // the account's list of those it has
    base::Symbol idKey = {}; // in that list; none where the ids themselves stand there
};

// The order matters a little: wares with equal places in a category stay in the order of this
// list, because ShopData sorts stably.
const std::vector<Ware>& Wares()
{
    static const std::vector<Ware> wares = {
        {"chest", "chest_type", "details"_sym},
        {"premium", "premium_item", "properties"_sym},
        {"hero", "hero", "properties"_sym},
        {"skin", "hero_skin", "details"_sym, "unlocked_hero_skins"_sym},
        {"familiar", "familiar", "properties"_sym, "familiars"_sym, "familiar_id"_sym},
        {"familiar_skin", "familiar_skin", "details"_sym, "unlocked_familiar_skins"_sym},
        {"click_skin", "click_skin", "details"_sym, "clickskins"_sym, "click_skin_id"_sym},
        {"corrupted_gem", "corrupted_gem_shop_item", "properties"_sym},
    };
    return wares;
}

// Whether it is the pass of another season than this one, or a boost while there is no season.
bool IsOutOfSeason(const World& world, const Json& definition)
{
    // A boost names no season, so any that is running will do. A pass must name the current one,
    // and a pack with neither is never out of season.
    if (definition["properties"_sym].Has("season_boost"_sym))
        return CurrentSeason(world).IsNothing();
    const Json& season = definition["properties"_sym]["season_id"_sym];
    return !season.IsNothing() && season != CurrentSeason(world)["id"_sym];
}

bool IsOwned(const Account& account, const Ware& ware, const Json& id)
{
    if (ware.type == "hero") {
        // A hero's record alone isn't enough, as it can be there with "owned" false.
        const Json* const hero = FindRecord(account.details["heroes"_sym], "hero_id"_sym, id.To<std::int64_t>(0));
        return hero && hero->Read("owned"_sym, false);
    }
    if (ware.owned.IsEmpty())
        return false;
    const Json& owned = account.details[ware.owned];
    // Two shapes of list: familiar 7 is looked for as a record whose "familiar_id" is 7, skin 7 as
    // the plain id in the list.
    return ware.idKey.IsEmpty() ? Holds(Items(owned), id)
                                : FindRecord(owned, ware.idKey, id.To<std::int64_t>(0)) != nullptr;
}

// Whether players have got all that there is for now.
bool IsTaken(const World& world, const Account& account, const Ware& ware, const Json& definition)
{
    if (ware.type != "premium")
        return IsOwned(account, ware, definition["id"_sym]);
    constexpr int bonusOpen = 0;
    const bool hasBonus = !Items(definition["properties"_sym]["bonus"_sym]).empty();
    const base::Symbol id(definition.Read("id"_sym, std::string()));
    // A bought pack whose bonus is still to be had isn't taken. With a bonus and 0 under its id in
    // "packs" it keeps its place; with another number there, or without a bonus, it goes behind
    // the rest. A missing entry reads as open.
    return IsBought(world, account, definition)
        && !(hasBonus && account.details["packs"_sym].Read(id, bonusOpen) == bonusOpen);
}

// What was taken stands behind the rest, so that the cursor begins on something that can be had.
void Offer(Json& shop, std::string_view type, const Json& id, const Json& shopData, Json item, bool isTaken = false)
{
    // A ware at place 5 moves to 1005 once taken, one without a place from 100 to 1100. This holds
    // as long as the tables keep their places under 1000.
    constexpr std::int64_t usualPlace = 100, behindAll = 1000;
    item.Set("type"_sym, type);
    item.Set("type_id"_sym, id);
    ListAt(item, "tags"_sym).push_back(type);
    Json place;
    place.Set("type"_sym, type);
    place.Set("type_id"_sym, id);
    place.Set("place"_sym, shopData.Read("place"_sym, usualPlace) + (isTaken ? behindAll : 0));
    // Categories hold just type, id and place; the item itself stands once in "all_items", where
    // the same type and id find it.
    for (const Json& category : Items(shopData["categories"_sym]))
        ListAt(At(shop, "items"_sym), base::Symbol(category.To<std::string>({}))).push_back(place);
    ListAt(shop, "all_items"_sym).push_back(std::move(item));
}

// A pack that comes by for a few days, for those who have completed as many adventures as it says. Each can be had
// once.
struct WildOffer {
    // Refers to the record in the definitions instead of copying it, so an offer must not outlive
    // them.
    const Json& pack;
    Round round;
};

bool IsWild(const Json& pack)
{
    return pack["properties"_sym].Has("comes"_sym);
}

// The first pack in the order of the table wins. A bought one is skipped, so another whose days
// overlap can take its place. This calls IsBought, and IsOffered calls this, so IsBought must not
// ask IsOffered.
std::optional<WildOffer> CurrentWildOffer(const World& world, const Account& account)
{
    for (const Json& pack : Items(world.definitions.Records("premium_item"))) {
        if (!IsWild(pack))
            continue;
        const Json& comes = pack["properties"_sym]["comes"_sym];
        if (std::ssize(account.completed) < comes.Read("adventures_before"_sym, std::int64_t(1)))
            continue;
        const Round round = FindRound(comes, world.clock.Now());
        if (round.IsOn(world.clock.Now()) && !IsBought(world, account, pack))
            return WildOffer{pack, round};
    }
    return {};
}

// Clients know it as the one sale there is.
void OfferWild(Json& shop, const Json& pack)
{
    Json item = pack["properties"_sym]["shop_data"_sym];
    // Replaces the tags of the shop data; Offer then adds its type, which gives "premium" and
    // "flash_sale".
    item.Set("tags"_sym, Json::List{"premium"});
    Offer(shop, "flash_sale", Json(1), pack["properties"_sym]["shop_data"_sym], std::move(item));
}

// An empty basket shows when there is something in it again.
void OfferBasket(Json& shop, const Json& basket, std::int64_t secondsToWait)
{
    Json item = basket["shop_data"_sym];
    // The wait is told only while there is one, and it also moves the basket behind the rest.
    if (secondsToWait > 0) {
        item.Set("time_remaining"_sym, secondsToWait);
        item.Set("time_remaining_key"_sym, "free_item_again_in");
    }
    Offer(shop, "free_claim", basket["id"_sym], basket["shop_data"_sym], std::move(item), secondsToWait > 0);
}

// The event whose tokens such chests cost; 0: they cost something else.
std::int64_t EventOf(const Json& chestType)
{
    return NumberOf(chestType["details"_sym]["cost"_sym], "event_id"_sym);
}

// The pass is an item of its own, which shows the season.
void OfferPass(Json& shop, const Json& pass, Json item)
{
    const Json& properties = pass["properties"_sym];
    item.Set("title"_sym, pass["name"_sym]);
    item.Set("description"_sym, pass["description"_sym]);
    item.Set("rarity"_sym, "epic");
    // The item's own id is 1, so this is what leads a client to the real pack.
    item.Set("cost_premium_ids"_sym, Json::List{pass["id"_sym]});
    item.Set("loot_details"_sym, pass["effects"_sym]);
    // Comes last, so that the pack's shop data wins over the title, rarity and other values set
    // before. The pass is offered as not taken, and so keeps its place after it is bought.
    for (const auto& [look, value] : Entries(properties["shop_data"_sym]))
        item.Set(look.Text(), value);
    Offer(shop, "season_pass", Json(1), properties["shop_data"_sym], std::move(item));
}

}

Json ShopData(const World& world, const Account& account)
{
    Json shop;
    // Set as a dictionary first, so that "items" is one even if there are no categories.
    At(shop, "items"_sym) = Json::Dictionary();
    // A client keeps the items of categories that an answer doesn't name, so all are named: sold out items must go.
    for (const Json& category : Items(world.definitions.Records("shop_category")))
        ListAt(At(shop, "items"_sym), base::Symbol(category.Read("name"_sym, std::string())));
    for (const Json& basket : Items(world.hidden.Records("free_item")))
        OfferBasket(shop, basket, SecondsToFreeItem(world, account));
    for (const Ware& ware : Wares())
        for (const Json& definition : Items(world.definitions.Records(ware.table))) {
            // Wares without a category aren't for the shop. Passing packs are left out here and
            // added after the loop, where they have a type of their own.
            const Json& shopData = definition[ware.data]["shop_data"_sym];
            if (Items(shopData["categories"_sym]).empty() || IsWild(definition)
                || (ware.type == "premium" && !IsOffered(world, account, definition))
                || (ware.type == "chest" && !IsChestInShop(world, account, definition)))
                continue;
            Json item;
            // Not the same as IsTaken: a pack with an open bonus is purchased, yet isn't moved
            // behind the others.
            item.Set("is_purchased"_sym,
                ware.type == "premium" ? IsBought(world, account, definition)
                                       : IsOwned(account, ware, definition["id"_sym]));
            if (const std::int64_t event = EventOf(definition); ware.type == "chest" && event != 0)
                item.Set("time_remaining"_sym, SecondsLeftInEvent(world, event));
            // Looks are kept by type and id, as in "chest_12". They can change what was set so
            // far, but not the type and id, which Offer sets later.
            const std::string key = base::Concat(ware.type, "_", definition.Read("id"_sym, std::int64_t(0)));
            for (const auto& [look, value] : Entries(world.shopLooks[std::string_view(key)]))
                item.Set(look.Text(), value);
            if (definition["properties"_sym].Has("season_id"_sym))
                OfferPass(shop, definition, std::move(item));
            else
                Offer(shop, ware.type, definition["id"_sym], shopData, std::move(item),
                    IsTaken(world, account, ware, definition));
        }
    if (const std::optional<WildOffer> offer = CurrentWildOffer(world, account))
        OfferWild(shop, offer->pack);
    // Must follow the last offer, since Offer only appends.
    for (const Json& category : Items(world.definitions.Records("shop_category")))
        std::ranges::stable_sort(ListAt(At(shop, "items"_sym), base::Symbol(category.Read("name"_sym, std::string()))),
            {}, [](const Json& item) { return item.Read("place"_sym, std::int64_t(0)); });
    return shop;
}

bool IsChestInShop(const World& world, const Account& account, const Json& type)
{
    const std::int64_t event = EventOf(type); // new players see no events
    // A chest that costs an event's tokens needs the event to be on and an account with at least
    // one reset; event 0 skips both conditions.
    return type["details"_sym].Has("shop_data"_sym)
        && (event == 0 || (account.Resets() > 0 && IsEventOn(world, event)));
}

bool IsOffered(const World& world, const Account& account, const Json& pack)
{
    // A deal goes by its own times, before season and passing packs are looked at.
    if (const Json& deal = DealOf(world, pack); !deal.IsNothing())
        return IsDealOn(world, account, deal);
    if (!IsWild(pack))
        return !IsOutOfSeason(world, pack);
    // Only the one current offer counts. As a bought pack is no longer current, it stops being
    // offered with the purchase.
    const std::optional<WildOffer> wild = CurrentWildOffer(world, account);
    return wild && wild->pack["id"_sym] == pack["id"_sym];
}

bool IsBought(const World& world, const Account& account, const Json& pack)
{
    // Passes, boosts and deals can be had again at another time, so they are asked about the
    // present one. For other packs an entry in "packs" counts for good. The pass of another season
    // is not bought, even if the account has the current pass.
    if (pack["properties"_sym].Has("season_id"_sym))
        return !IsOutOfSeason(world, pack) && HasSeasonPass(world, account);
    if (pack["properties"_sym].Has("season_boost"_sym))
        return IsSeasonBoosted(world, account);
    if (const Json& deal = DealOf(world, pack); !deal.IsNothing())
        return IsDealTaken(world, account, deal);
    return account.details["packs"_sym].Has(base::Symbol(pack.Read("id"_sym, std::string())));
}

// The pointers lead into the world's records and belong to them. Without the newsletter the
// account gets no coupons made for it.
std::vector<const Json*> OpenCoupons(const World& world, const Account& account, std::string_view madeFor)
{
    std::vector<const Json*> open;
    if (madeFor == "newsletter" && !account.details.Read("signed_up_for_newsletter"_sym, false))
        return open;
    for (const Json& coupon : Items(world.hidden.Records("coupon")))
        if (coupon.Read("for"_sym, std::string()) == madeFor && !IsRedeemed(account, coupon["id"_sym]))
            open.push_back(&coupon);
    return open;
}

bool IsRedeemed(const Account& account, const Json& couponId)
{
    const Json::List& redeemed = Items(account.details["redeemed_coupons"_sym]);
    return std::ranges::find(redeemed, couponId) != redeemed.end();
}

Json::List Redeem(const World& world, Account& account, const Json& coupon)
{
    if (IsRedeemed(account, coupon["id"_sym]))
        throw Denial("coupon_used");
    // Marked before the gifts are given, and after the denial, so a second try changes nothing.
    ListAt(account.details, "redeemed_coupons"_sym).push_back(coupon["id"_sym]);
    Json::List loot = Award(world, account, coupon["gifts"_sym]);
    // Coupons without a code are noted as gifts, such as "newsletter_gifts"; one with a code gets
    // an entry that repeats the code and its loot.
    if (!coupon.Has("code"_sym)) { // nobody entered one
        NoteGifts(world, account, coupon.Read("for"_sym, std::string()) + "_gifts", loot);
        return loot;
    }
    Json info;
    info.Set("code"_sym, coupon["code"_sym]);
    At(info, "redeem_results"_sym).Set("success"_sym, true);
    At(info, "redeem_results"_sym).Set("loot_details"_sym, loot);
    Note(world, account, Entry::RedeemCode, std::move(info));
    return loot;
}

// Goes by the order of the table and returns null once all were seen. The record belongs to the
// world.
const Json* UnseenSpotlight(const World& world, const Account& account)
{
    const Json::List& seen = Items(account.details["seen_spotlights"_sym]);
    const Json::List& all = Items(world.hidden.Records("spotlight"));
    const auto found = std::ranges::find_if(
        all, [&seen](const Json& one) { return std::ranges::find(seen, one["id"_sym]) == seen.end(); });
    return found == all.end() ? nullptr : &*found;
}

std::string ShopLooksFile(const World& world)
{
    return world.settings.data + "/shop-looks.json";
}

std::int64_t SecondsBetween(const Json& basket)
{
    return basket.Read("hours"_sym, std::int64_t(24)) * 3600;
}

// With one basket every 24 hours the longest wait is 86400 seconds. A time 3600 seconds ahead
// gives 3600; one 100000 ahead, or one gone by, gives 0. Without baskets the longest wait is 0,
// and so is the result.
std::int64_t SecondsToFreeItem(const World& world, const Account& account)
{
    std::int64_t longest = 0;
    for (const Json& basket : Items(world.hidden.Records("free_item")))
        longest = std::max(longest, SecondsBetween(basket));
    const std::int64_t left = account.details.Read("next_free_item"_sym, std::int64_t(0)) - world.clock.Now();
    return left < 0 || left > longest ? 0 : left; // nobody waits longer: the clock was wrong
}

void TellOffers(const World& world, const Account& account, Json& answer)
{
    Json::List packs;
    for (const Json& pack : Items(world.definitions.Records("premium_item"))) {
        const Json& daily = DealOf(world, pack);
        if (!daily.IsNothing() && !IsDealOn(world, account, daily))
            continue;
        Json deal;
        deal.Set("item_id"_sym, pack["id"_sym]);
        const base::Symbol id(pack.Read("id"_sym, std::string()));
        const Json::List& bonus = Items(pack["properties"_sym]["bonus"_sym]);
        // A status of -1 says that there is no bonus to speak of: the pack isn't bought or has
        // none. Otherwise it is the number in "packs", where 0 means that the bonus is open.
        deal.Set("bonus_status"_sym,
            IsBought(world, account, pack) && !bonus.empty() ? account.details["packs"_sym].Read(id, -1) : -1);
        deal.Set("bonus_item"_sym, bonus);
        packs.push_back(std::move(deal));
        // Works on the copy in the list, because `deal` was moved there.
        if (!daily.IsNothing())
            TellDeal(world, account, daily, packs.back());
    }
    answer.Set("package_deals"_sym, std::move(packs));
    if (const std::optional<WildOffer> offer = CurrentWildOffer(world, account)) {
        Json sale = offer->pack;
        sale.Set("premium_item"_sym, offer->pack["id"_sym]);
        // A cost of 499 becomes 4.99.
        sale.Set("cost_dollars"_sym, offer->pack.Read("cost"_sym, 0.0) / 100); // the record's price is in cents
        sale.Set("sale_id"_sym, offer->round.number);
        sale.Set("seconds_remaining"_sym, offer->round.end - world.clock.Now());
        answer.Set("flash_sales"_sym, Json::List{std::move(sale)});
    } else {
        answer.Set("flash_sales"_sym, Json::List());
    }
    TellSales(world, account, answer);
    if (const Json* const spotlight = UnseenSpotlight(world, account))
        answer.Set("shop_spotlight_dialog"_sym, *spotlight);
    answer.Set("autocredit_coupons_available"_sym, OpenCoupons(world, account, "newsletter").size());
    if (!Items(world.hidden.Records("free_item")).empty())
        answer.Set("time_to_free_claim"_sym, SecondsToFreeItem(world, account));
}

}
