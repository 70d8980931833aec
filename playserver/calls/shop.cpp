/*
 * Handles the shop: goods for gems, goods for corrupted gems, free packs and baskets, and coupon
 * codes. A gem purchase looks up the definition, denies what is owned, writes the new item into
 * the account and then calls Sell, which checks the price, takes the gems and builds the answer.
 * The free and corrupted gem paths hand their goods to Award and pass the resulting loot to the
 * history and the answer. Free packs and sale bonuses share the packs entry of the account, where
 * the first leaves a mark that the second looks for.
 */
#include "playserver/shop.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/history.h"
#include "playserver/offers.h"
#include "playserver/rewards.h"
#include "playserver/seasons.h"

namespace playserver
{

namespace
{

// Takes the gems, and tells how many are left.
Json Sell(Visit& visit, std::string_view table, const Json& definition, const Json& cost, base::Symbol idKey)
{
    Account& account = visit.Change();
    const Json& id = definition["id"_sym];
    const double price = GemPrice(cost);
    // The price is checked before gems are spent, against the table and definition that the caller
    // names, so the table must be the one the definition came from.
    visit.CheckPrice(price, table, {definition});
    // This has to be a copy, not a reference, because SpendGems changes the amount and the history
    // needs both the old and the new one.
    const Json before = account.details["red_rubies"_sym];
    SpendGems(account, price);
    Json answer = Accept();
    answer.Set(idKey, id);
    answer.Set("currency_remaining"_sym, account.details["red_rubies"_sym]);
    Json info = FromTo(before, account.details["red_rubies"_sym]);
    // The key of the answer also picks the kind of history entry: a familiar gets its own entry
    // with the gem change inside, while other goods are noted as a plain change of gems.
    if (idKey == "familiar_id"_sym) {
        info.Set("type"_sym, "gems");
        info.Set("graphic_id"_sym, gemGraphic);
        info.Set("gained"_sym, price);
        Note(visit.world, account, Entry::BuyFamiliar,
            Json::Dictionary{{"familiar"_sym, id}, {"currency"_sym, std::move(info)}});
    } else
        NoteGems(visit.world, account, before);
    return answer;
}

// Adds it to a list of what is owned, or denies what is owned already.
void Own(Json::List& owned, const Json& entry)
{
    // Entries are compared by value, so the list must hold ids in the same form as the
    // definition's id.
    if (std::ranges::find(owned, entry) != owned.end())
        throw Denial("You have this already");
    owned.push_back(entry);
}

// Heroes have a record before they are owned, so buying one flips its owned flag instead of adding
// an entry. A hero without a record is denied with the same words as one already owned.
Json SellHero(Visit& visit, const Json& definition)
{
    Account& account = visit.Change();
    Json* const hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, NumberOf(definition, "id"_sym));
    if (!hero || hero->Read("owned"_sym, false))
        throw Denial("You have this already");
    hero->Set("owned"_sym, 1);
    return Sell(visit, "hero", definition, definition["properties"_sym]["cost"_sym], "hero_id"_sym);
}

// Here the mere presence of a record means ownership. The new skin starts inactive, so buying it
// doesn't put it on.
Json SellClickSkin(Visit& visit, const Json& definition)
{
    Account& account = visit.Change();
    const Json& id = definition["id"_sym];
    if (FindRecord(At(account.details, "clickskins"_sym), "click_skin_id"_sym, id.To<std::int64_t>(0)))
        throw Denial("You have this already");
    ListAt(account.details, "clickskins"_sym)
        .push_back(Json::Dictionary{{"click_skin_id"_sym, id}, {"active"_sym, Json(0)}});
    return Sell(visit, "click_skin", definition, definition["cost"_sym], "click_skin_id"_sym);
}

Json SellFamiliarSkin(Visit& visit, const Json& definition)
{
    Own(ListAt(visit.Change().details, "unlocked_familiar_skins"_sym), definition["id"_sym]);
    return Sell(visit, "familiar_skin", definition, definition["cost"_sym], "familiar_skin_id"_sym);
}

}

// --- Offers

Json GetShop(Visit& visit)
{
    Json answer = Accept();
    TellOffers(visit.world, visit.GetAccount(), answer);
    answer.Set("shop_data"_sym, ShopData(visit.world, visit.GetAccount()));
    return answer;
}

// Colours and fonts that a developer's client has found by drawing every item.
Json SaveShop3Cache(Visit& visit)
{
    visit.NeedAdmin();
    World& world = visit.world;
    const Json looks = visit.GetJson("premium_id_caches");
    // Each look is stored under its type and id, so type "hero_skin" with id 7 lands under
    // "hero_skin_7" and replaces what was there. Looks that weren't sent stay as they are.
    for (const Json& look : Items(looks))
        At(world.shopLooks,
            base::Concat(look.Read("type"_sym, std::string()), "_", look.Read("id"_sym, std::int64_t(0))))
            = look["cache_data"_sym];
    // The whole table is written, not just the looks that came with this request.
    if (!platform::WriteFile(ShopLooksFile(world), world.shopLooks.Write()))
        throw Refusal("The colours couldn't be kept");
    return Accept();
}

// --- For gems

Json BuyGemItem(Visit& visit)
{
    // The item type decides which table item_id is looked up in, so the same number can mean a
    // hero or a skin.
    const std::string type = visit.request.Text("item_type");
    if (type == "hero")
        return SellHero(visit, visit.GetRecord("hero", "item_id"));
    if (type == "click_skin")
        return SellClickSkin(visit, visit.GetRecord("click_skin", "item_id"));
    if (type == "familiar_skin")
        return SellFamiliarSkin(visit, visit.GetRecord("familiar_skin", "item_id"));
    throw Refusal("There are no such things");
}

Json BuyHeroSkin(Visit& visit)
{
    const Json& skin = visit.GetRecord("hero_skin", "skin_id");
    Own(ListAt(visit.Change().details, "unlocked_hero_skins"_sym), skin["id"_sym]);
    return Sell(visit, "hero_skin", skin, skin["cost"_sym], "skin_id"_sym);
}

Json BuyFamiliar(Visit& visit)
{
    const Json& familiar = visit.GetRecord("familiar", "familiar_id");
    Account& account = visit.Change();
    const Json& id = familiar["id"_sym];
    if (FindRecord(At(account.details, "familiars"_sym), "familiar_id"_sym, id.To<std::int64_t>(0)))
        throw Denial("You have this already");
    // A new familiar starts with an empty assignment, so it is owned but not yet placed anywhere.
    ListAt(account.details, "familiars"_sym)
        .push_back(Json::Dictionary{{"familiar_id"_sym, id}, {"assignment"_sym, Json(Json::Dictionary())}});
    return Sell(visit, "familiar", familiar, familiar["cost"_sym], "familiar_id"_sym);
}

// Sells an item for corrupted gems.
Json PurchaseCorruptedGemItem(Visit& visit)
{
    const Json& item = visit.GetRecord("corrupted_gem_shop_item", "corrupted_gem_item_id");
    const std::int64_t count = visit.GetNumber("purchase_count");
    // The bounds keep the price from being zero or negative through the count, and limit how many
    // copies of a gift are put into the list below.
    if (count < 1 || count > 100)
        throw Refusal("So many can't be bought at once");
    Account& account = visit.Change();
    Json& stats = At(account.details, "stats"_sym);
    const std::int64_t price
        = item["properties"_sym]["shop_data"_sym]["cost"_sym].Read("corrupted_gems"_sym, std::int64_t(0)) * count;
    visit.CheckPrice(static_cast<double>(price), "corrupted_gem_shop_item", {item});
    // No balance is stored: what can be spent is the earned total minus the spent total. With 500
    // earned, 300 spent and a cost of 50, buying 4 brings spent to 500 and passes, while 5 would
    // bring it to 550 and fails.
    const std::int64_t spent = stats.Read("corrupted_gems_spent"_sym, std::int64_t(0)) + price;
    Json answer = Accept();
    Json& result = At(answer, "purchase_result"_sym);
    // An item without a corrupted gem cost reads as price 0 and is turned down here too, so it
    // can't be had for nothing. The stats are still untouched at this point.
    if (price <= 0 || spent > stats.Read("corrupted_gems_earned"_sym, std::int64_t(0))) {
        answer.Set("okay"_sym, false);
        result.Set("error_msg"_sym, "You can't afford this");
        return answer;
    }
    stats.Set("corrupted_gems_spent"_sym, spent);
    Json::List wanted;
    for (const Json& gift : Items(item["loot_details"_sym]))
        if (gift.Has("chest_type_id"_sym) || gift.Has("add_inventory_buff_id"_sym)) { // one card shows them all
            Json& all = wanted.emplace_back(gift);
            // The count is multiplied within one entry: a gift of 3 chests bought 4 times becomes
            // a single gift of 12.
            all.Set("count"_sym, gift.Read("count"_sym, std::int64_t(1)) * count);
        } else {
            // Other gifts are repeated whole, so buying 4 gives Award four separate entries.
            wanted.insert(wanted.end(), static_cast<std::size_t>(count), gift);
        }
    Json::List loot = Award(visit.world, account, wanted);
    NoteGifts(visit.world, account, "corrupted_gem_goods", loot);
    answer.Set("actions"_sym, AmountsAfter(account, loot, Added::AllButChests));
    result.Set("loot_details"_sym, std::move(loot));
    Json update;
    update.Set("action"_sym, "update_stat");
    update.Set("stat"_sym, "corrupted_gems_spent");
    update.Set("value"_sym, spent);
    // This must come after actions was set from the loot above, since setting it later would
    // replace the list and lose this update.
    ListAt(answer, "actions"_sym).push_back(std::move(update));
    return answer;
}

// --- For nothing

// Gives a pack that costs nothing, once. Money isn't taken here.
Json PurchaseFreePremiumItem(Visit& visit)
{
    const Json& pack = visit.GetRecord("premium_item", "premium_item_id");
    // A pack that names no cost counts as free.
    if (pack.Read("cost"_sym, 0.0) > 0)
        throw Denial("This can't be paid for here");
    if (!IsOffered(visit.world, visit.GetAccount(), pack))
        throw Denial("This isn't on the stall today");
    if (IsBought(visit.world, visit.GetAccount(), pack))
        throw Denial("You have this already");
    Account& account = visit.Change();
    // A pack with a deal is recorded by TakeDeal. Otherwise its packs entry becomes 0, which
    // ClaimSaleBonus reads as bought with the bonus still unclaimed.
    if (const Json& deal = DealOf(visit.world, pack); !deal.IsNothing())
        TakeDeal(visit.world, account, deal);
    else
        At(At(account.details, "packs"_sym), pack.Read("id"_sym, std::string())) = 0; // its bonus can be claimed now
    // Copied before Award runs, so that the history can show the chests before and after.
    const Json before = account.details["chests"_sym];
    const Json::List loot = Award(visit.world, account, ContentsOf(visit.world, account, pack));
    Note(visit.world, account, Entry::Buy,
        Json::Dictionary{
            {"chest_inventory"_sym, FromTo(before, account.details["chests"_sym])}, {"loot"_sym, Json(loot)}});
    Json answer = AcceptWith(account, loot);
    At(answer, "purchase_result"_sym).Set("loot_details"_sym, loot);
    if (pack["properties"_sym].Has("season_boost"_sym))
        TellProgress(visit.world, account, ListAt(answer, "actions"_sym));
    // Told after the purchase is recorded, so the offers are worked out from the changed account.
    TellOffers(visit.world, account, answer);
    return answer;
}

// Clients report many actions. Only the spotlights that the player has seen are kept.
Json ReportAction(Visit& visit)
{
    const Json event = visit.GetJson("data");
    const Json& id = event["promo_id"_sym];
    // The id must belong to a known spotlight, which keeps clients from filling the account with
    // made-up ids. Other reports are accepted and dropped without asking for a changeable account.
    if (event["action"_sym] == Json("shop_spotlight_dialog_seen")
        && !visit.world.hidden.Find("spotlight", id.To<std::int64_t>(0)).IsNothing()) {
        Json::List& seen = ListAt(visit.Change().details, "seen_spotlights"_sym);
        if (std::ranges::find(seen, id) == seen.end())
            seen.push_back(id);
    }
    return Accept();
}

// Gives the bonus that comes with a pack that was bought.
Json ClaimSaleBonus(Visit& visit)
{
    const Json& pack = visit.GetRecord("premium_item", "premium_item_id");
    Account& account = visit.Change();
    Json& bought = At(At(account.details, "packs"_sym), pack.Read("id"_sym, std::string()));
    // The entry is 0 while the bonus waits and 1 once it is claimed. Anything but 0 is denied, so
    // a second claim fails.
    if (bought != Json(0))
        throw Denial("There is nothing to claim");
    bought = 1;
    Json::List gifts = Award(visit.world, account, pack["properties"_sym]["bonus"_sym]);
    NoteGifts(visit.world, account, "pack_bonus", gifts);
    Json answer = Accept();
    answer.Set("loot_details"_sym, std::move(gifts));
    return answer;
}

// A basket stands at the stall every few hours, each time with the next of its gifts.
Json ClaimFreeItem(Visit& visit)
{
    const World& world = visit.world;
    const Json& basket = world.hidden.Find("free_item", visit.GetNumber("free_item_id"));
    const Json::List& gifts = Items(basket["gifts"_sym]);
    // Besides refusing a basket without gifts, this keeps the remainder below from dividing by
    // zero.
    if (gifts.empty())
        throw Refusal("There is no such basket");
    if (SecondsToFreeItem(world, visit.GetAccount()) > 0)
        throw Refusal("The basket is empty. Somebody will fill it.");
    Account& account = visit.Change();
    Json& claimed = At(account.details, "free_items_claimed"_sym);
    // The turn is taken from the count before this claim is added. With 3 gifts and 7 earlier
    // claims, 7 % 3 is 1, so the second gift is given, and after the last gift the first comes
    // again. The count is shared by the baskets, not kept for each id.
    const auto turn = static_cast<std::size_t>(claimed.To<std::int64_t>(0)) % gifts.size();
    Gain(claimed, 1);
    // The wait runs from the moment of the claim, so coming late doesn't save up further baskets.
    // It is set before the answer asks for the seconds left.
    account.details.Set("next_free_item"_sym, world.clock.Now() + SecondsBetween(basket));
    Json::List given = Award(world, account, gifts[turn]);
    NoteGifts(world, account, "free_basket", given);
    Json answer = Accept();
    answer.Set("loot"_sym, std::move(given));
    answer.Set("time_to_free_claim"_sym, SecondsToFreeItem(world, account));
    return answer;
}

Json SetCreditedDlcSeen(Visit& visit)
{
    // An id that isn't in the list changes nothing, so repeating the call does no harm.
    std::erase(ListAt(visit.Change().details, "credited_dlc_packages"_sym), Json(visit.GetNumber("premium_item_id")));
    return Accept();
}

// --- Codes

// The denials are keys of texts.
Json RedeemCoupon(Visit& visit)
{
    std::string code = base::ToLower(visit.request.Text("code"));
    // Typed codes may have hyphens, spaces and capitals: "AB-12 cd" becomes "ab12cd". Stored codes
    // are merely lowered in case, so they must be written without hyphens or spaces to match.
    std::erase_if(code, [](char c) { return c == '-' || c == ' '; });
    const Json::List& coupons = Items(visit.world.hidden.Records("coupon"));
    // Coupons without a code are passed over, so they can't be redeemed by typing. If two share a
    // code, the first one wins.
    const auto coupon = std::ranges::find_if(coupons, [&](const Json& one) {
        return one.Has("code"_sym) && base::ToLower(one.Read("code"_sym, std::string())) == code;
    });
    if (coupon == coupons.end())
        throw Denial("coupon_unknown");
    Account& account = visit.Change();
    return AcceptWith(account, Redeem(visit.world, account, *coupon));
}

Json ClaimAutoCreditCoupons(Visit& visit)
{
    Json::List loot;
    // The loot of the open newsletter coupons is gathered into one list, so the client gets a
    // single answer for them.
    for (const Json* const coupon : OpenCoupons(visit.world, visit.GetAccount(), "newsletter"))
        std::ranges::move(Redeem(visit.world, visit.Change(), *coupon), std::back_inserter(loot));
    // This covers having no open coupon as well as coupons that gave nothing.
    if (loot.empty())
        throw Denial("coupon_unknown");
    return AcceptWith(visit.Change(), std::move(loot));
}

}
