/*
 * Answers the calls about patrons: telling their state, winning one over, buying or resetting
 * perks, and buying from a patron's shop. The four that alter something get the account from
 * visit.Change() and work on it directly. All five end in TellAll, which reads the account after
 * the change, so a client gets the new state with the answer. Winning a patron over and buying
 * from the shop check the price before anything is paid, while perks are bought first and checked
 * afterwards.
 */
#include "playserver/patrons.h"

#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/history.h"
#include "playserver/purchases.h"
#include "playserver/requirements.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

Json TellAll(const Visit& visit)
{
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    TellPatrons(visit.world, visit.GetAccount(), answer);
    return answer;
}

}

Json GetPatronDetails(Visit& visit)
{
    return TellAll(visit);
}

Json UnlockPatron(Visit& visit)
{
    const Json& patron = visit.GetRecord("patron", "patron_id");
    Account& account = visit.Change();
    if (IsUnlocked(account, patron.Read("id"_sym, std::int64_t(0)))
        || !AreMet(visit.world, account, patron["unlock_requirements"_sym]))
        throw Denial("This patron can't be won over now");
    const Json::List& costs = Items(patron["unlock_costs"_sym]);
    // Only soft_currency counts towards the price that is checked and told: entries of 50 and 25
    // make 75. Pay still gets every entry whole.
    std::int64_t gems = 0;
    for (const Json& cost : costs)
        gems += NumberOf(cost, "soft_currency"_sym);
    visit.CheckPrice(static_cast<double>(gems), "patron", {patron});
    for (const Json& cost : costs)
        Pay(visit.world, account, cost);
    Json& record = ListAt(account.details, "patrons"_sym).emplace_back();
    record.Set("patron_id"_sym, patron["id"_sym]);
    record.Set("unlocked"_sym, 1);
    Json answer = TellAll(visit);
    answer.Set("price"_sym, gems);
    return answer;
}

// Buys one level for each id in the list, which may name a perk several times. All of them or none.
Json PurchasePatronPerk(Visit& visit)
{
    const Json ids = visit.request.Has("patron_perk_ids") ? visit.GetJson("patron_perk_ids")
                                                          : Json(Json::List{visit.GetNumber("patron_perk_id")});
    // Without purchase_numbers this stays nothing, and EachNewPurchase gets it like that.
    const Json numbers = visit.request.Has("purchase_numbers") ? visit.GetJson("purchase_numbers") : Json();
    Account& account = visit.Change();
    double all = 0;
    Json::List perks;
    bool isSold = true;
    EachNewPurchase(account, perkPurchases, ids, numbers, [&](std::int64_t perk) {
        // The price is asked before BuyPerk changes the account, so a perk named twice is priced
        // the second time with its first purchase in place.
        all += PerkPrice(visit.world, account, perk);
        perks.push_back(visit.world.definitions.Find("patron_perk", perk));
        // BuyPerk stands left of && so that it runs for the later perks even after one has failed.
        // The other way round they would be skipped.
        isSold = BuyPerk(visit.world, account, perk) && isSold;
    });
    visit.CheckPrice(all, "patron_perk", std::move(perks)); // first: it may be too dear now
    if (!isSold)
        throw Denial("This perk can't be bought");
    return TellAll(visit);
}

Json ResetPatronPerks(Visit& visit)
{
    const std::int64_t patron = visit.GetNumber("patron_id");
    Account& account = visit.Change();
    Json& record = GetPatron(account, patron);
    // Gives back what was spent: 30 left and 70 spent become 100. The total spent may be cleared
    // only after this sum.
    record.Set("influence_current_amount"_sym,
        record.Read("influence_current_amount"_sym, 0.0) + record.Read("influence_total_spent"_sym, 0.0));
    record.Set("influence_total_spent"_sym, 0);
    // A client keeps the level of a perk that isn't named.
    for (Json& perk : ListAt(account.details, "patron_perks"_sym)) {
        const std::int64_t id = perk.Read("patron_perk_id"_sym, std::int64_t(0));
        // The patron of a perk is looked up in its definition, so perks of other patrons keep
        // their levels.
        if (visit.world.definitions.Find("patron_perk", id).Read("patron_id"_sym, std::int64_t(0)) == patron)
            perk.Set("level"_sym, 0);
    }
    return TellAll(visit);
}

Json PurchasePatronShopItem(Visit& visit)
{
    const World& world = visit.world;
    const Json& item = visit.GetRecord("patron_shop_item", "shop_item_id");
    const std::int64_t patron = item.Read("patron_id"_sym, std::int64_t(0));
    const std::int64_t count = visit.request.Number("count", 1);
    Account& account = visit.Change();
    Json& record = GetPatron(account, patron);
    const double price = item["cost"_sym].Read("patron_currency"_sym, 0.0);
    // An item without a cost in patron_currency reads as 0 and is denied here, not given away.
    if (count < 1 || count > LeftInShop(world, account, item) || price <= 0
        || !AreMet(world, account, item["requirements"_sym]))
        throw Denial("This can't be bought now");
    visit.CheckPrice(price * static_cast<double>(count), "patron_shop_item", {item});
    SpendFromPatron(account, patron, Purse::Currency, price * static_cast<double>(count));
    const std::string id = item.Read("id"_sym, std::string());
    for (Json* const bought : {&At(At(record, "bought"_sym), id), &CountOfWeek(world, account, patron, id)})
        *bought = bought->To<std::int64_t>(0) + count;

    Json::List gifts;
    for (std::int64_t i = 0; i < count; ++i)
        std::ranges::move(Award(world, account, item["effects"_sym]), std::back_inserter(gifts));
    NoteGifts(world, account, "patron_gifts", gifts);
    Json result;
    // Must come before the gifts are moved into the result, and after all awards, as it reads the
    // account.
    result.Set("actions"_sym, AmountsAfter(account, gifts, Added::AllButChests));
    result.Set("loot_details"_sym, std::move(gifts));
    Json answer = TellAll(visit);
    answer.Set("results"_sym, Json::List{std::move(result)});
    return answer;
}

}
