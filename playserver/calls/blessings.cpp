/*
 * Sells levels of blessings, gives back what they cost, and converts one reset currency into
 * another. The handlers work on the account from visit.Change() and throw a Denial or Refusal when
 * something isn't allowed. A purchase first raises the levels and adds up the prices, then has the
 * sum checked, and only then takes the payments. A throw can thus come after levels were raised,
 * so all-or-none depends on the changes of a failed call being dropped by whoever catches it.
 */
#include "playserver/calls.h"
#include "playserver/favors.h"
#include "playserver/purchases.h"
#include "playserver/seasons.h"

namespace playserver
{

namespace
{

std::int64_t LevelOf(const Account& account, std::int64_t blessing)
{
    return account.details["reset_upgrade_levels"_sym][std::string_view(std::to_string(blessing))].To<std::int64_t>(0);
}

// Goes by the blessings that are defined now; entries of the account for others are left out.
// IsOpen compares the sum with what a tier asks for, and a reset uses it to see whether there is
// anything to undo.
std::int64_t LevelsBought(const World& world, const Account& account, std::int64_t currency)
{
    std::int64_t all = 0;
    for (const Json& blessing : Items(world.definitions.Records("reset_upgrade")))
        if (blessing.Read("reset_currency_id"_sym, std::int64_t(0)) == currency)
            all += LevelOf(account, blessing.Read("id"_sym, std::int64_t(0)));
    return all;
}

// Takes the level held before the purchase. With base 10 and scaling 1.2, level 0 costs 10 and
// level 3 costs 10 * 1.728 = 17.28, rounded down to 17.
double PriceOf(const Json& blessing, std::int64_t level)
{
    const Json& cost = blessing["cost"_sym];
    return std::floor(
        cost.Read("base_cost"_sym, 0.0) * std::pow(cost.Read("scaling"_sym, 0.0), static_cast<double>(level)));
}

// Whether enough blessings of the tiers before were bought.
bool IsOpen(const World& world, const Account& account, std::int64_t currency, std::int64_t tier)
{
    // Only requirements of the one type are looked at, and a tier that has no record counts as
    // open.
    for (const Json& one : Items(world.definitions.Records("reset_tier"))) {
        if (one.Read("reset_currency_id"_sym, std::int64_t(0)) != currency
            || one.Read("tier_id"_sym, std::int64_t(0)) != tier)
            continue;
        for (const Json& need : Items(one["requirements"_sym]))
            if (need["type"_sym].To<std::string>({}) == "reset_upgrades_purchased"
                && LevelsBought(world, account, currency) < need.Read("amount"_sym, std::int64_t(0)))
                return false;
    }
    return true;
}

}

// Buys one level for each id in the list, which may name a blessing several times. All of them or none.
Json PurchaseResetUpgrade(Visit& visit)
{
    const World& world = visit.world;
    const Json ids = visit.GetJson("reset_upgrade_ids");
    const Json numbers = visit.request.Has("purchase_numbers") ? visit.GetJson("purchase_numbers") : Json();
    Account& account = visit.Change();
    const auto currencyOf = [&world](std::int64_t id) {
        return NumberOf(world.definitions.Find("reset_upgrade", id), "reset_currency_id"_sym);
    };
    double all = 0;
    Json::List costs; // without the effects, which are in force
    // One list may draw on several purses, so each price is kept with its currency instead of
    // being taken from a single sum.
    std::vector<std::pair<std::int64_t, double>> payments; // by currency; taken once the price is checked
    // Levels rise as the list is worked through. An id named twice pays two prices: with base 10
    // and scaling 2, from level 0, that is 10 + 20, so `all` becomes 30. Levels bought early in
    // the list can also open the tier of a later id.
    EachNewPurchase(account, blessingPurchases, ids, numbers, [&](std::int64_t id) {
        const Json& blessing = world.definitions.Find("reset_upgrade", id);
        const std::int64_t currency = currencyOf(id), level = LevelOf(account, id);
        // This asks only whether there is a purse, not what is in it; the amount matters at Spend.
        // The payments below rely on this test when they dereference FindPurse.
        if (!FindPurse(account, currency) || level >= blessing.Read("levels"_sym, std::int64_t(0))
            || !IsOpen(world, account, currency, blessing.Read("tier_id"_sym, std::int64_t(0))))
            throw Denial("This blessing can't be bought");
        const double price = PriceOf(blessing, level);
        all += price;
        costs.push_back(Json::Dictionary{{"id"_sym, blessing["id"_sym]}, {"cost"_sym, blessing["cost"_sym]}});
        payments.emplace_back(currency, price);
        At(At(account.details, "reset_upgrade_levels"_sym), std::to_string(id)) = level + 1;
    });
    visit.CheckPrice(all, "reset_upgrade", std::move(costs));
    for (const auto& [currency, price] : payments) {
        Json& purse = *FindPurse(account, currency);
        Spend(At(purse, "current_amount"_sym), price);
        purse.Set("total_spent"_sym, purse.Read("total_spent"_sym, 0.0) + price);
    }
    Json purses = Json::Dictionary();
    // Runs over the ids that were sent, not over the payments, so the client hears the present
    // amounts even for an id that cost nothing this time. Such an id hasn't necessarily passed the
    // test above, hence the check for a purse.
    for (const Json& id : Items(ids)) {
        const std::int64_t currency = currencyOf(id.To<std::int64_t>(-1));
        if (const Json* const purse = FindPurse(account, currency)) {
            Json& told = At(purses, std::to_string(currency));
            told.Set("reset_currency_amount"_sym, (*purse)["current_amount"_sym]);
            told.Set("reset_currency_spent"_sym, (*purse)["total_spent"_sym]);
        }
    }
    Json answer = Accept();
    answer.Set("reset_currencies"_sym, std::move(purses));
    return answer;
}

// Gives back what was paid for the blessings of a lasting currency, less one in a hundred. Prices may have changed
// since.
Json ResetResetUpgrades(Visit& visit)
{
    const std::int64_t currency = visit.GetNumber("reset_currency_id");
    Account& account = visit.Change();
    Json* const purse = FindPurse(account, currency);
    if (!purse)
        throw Refusal("There is no such currency");
    const bool isLasting = IsLasting(visit.world.definitions.Find("reset_currency", currency));
    const double paid = purse->Read("total_spent"_sym, 0.0);
    // Must come before the levels are cleared, as it counts them. Money spent without any level
    // left is denied too.
    if (!isLasting || paid <= 0 || LevelsBought(visit.world, account, currency) == 0)
        throw Denial("There are no blessings to give back");
    for (const Json& blessing : Items(visit.world.definitions.Records("reset_upgrade")))
        if (NumberOf(blessing, "reset_currency_id"_sym) == currency)
            At(At(account.details, "reset_upgrade_levels"_sym), blessing.Read("id"_sym, std::string())) = 0;
    // Of 1050 paid, a hundredth is 10.5, rounded up to 11, so 1039 come back. Clearing total_spent
    // afterwards keeps the same sum from being returned twice.
    purse->Set("current_amount"_sym, purse->Read("current_amount"_sym, 0.0) + paid - std::ceil(paid / 100));
    purse->Set("total_spent"_sym, 0);
    return Accept();
}

Json ConvertResetCurrency(Visit& visit)
{
    const World& world = visit.world;
    const std::int64_t from = visit.GetNumber("converted_currency_id"), to = visit.GetNumber("target_currency_id");
    Account& account = visit.Change();
    const bool isGrowing = CurrentSeason(world)["reset_currency_id"_sym] == Json(from); // until the season ends
    // The order matters: while the currency still grows, the test ends early and ConvertFavor,
    // which changes the account, isn't called.
    if (isGrowing || !ConvertFavor(world, account, from, to, FavorBonusOfSeason(world, account, from)))
        throw Denial("This can't be converted now");
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("reset_currencies"_sym, Favors(world, account));
    return answer;
}

}
