/*
 * Sells blessings for reset currency and takes them back for most of what was spent. A purchase
 * works on a copy of the account: the ids are checked, paid for and raised there one after
 * another, so a later id meets the levels and the purse that earlier ones left. Only when the last
 * has passed does visit.ChangeTo put the copy in place. A reset changes the account directly.
 * Where a request makes sense but can't be granted, the purchase answers with "okay" false instead
 * of a refusal.
 */
#include "playserver/calls.h"

namespace playserver
{

namespace
{

// Levels are kept in a dictionary whose keys are ids written as text, hence the to_string. A
// blessing without an entry reads as level 0.
std::int64_t LevelOf(const Account& account, std::int64_t blessing)
{
    return account.details["reset_upgrade_levels"_sym][std::string_view(std::to_string(blessing))].To<std::int64_t>(0);
}

std::int64_t LevelsBought(const World& world, const Account& account, std::int64_t currency)
{
    // The sum runs over the definitions, not over the account's entries, so a level whose blessing
    // is no longer defined doesn't count.
    std::int64_t all = 0;
    for (const Json& blessing : Items(world.definitions.Records("reset_upgrade")))
        if (blessing.Read("reset_currency_id"_sym, std::int64_t(0)) == currency)
            all += LevelOf(account, blessing.Read("id"_sym, std::int64_t(0)));
    return all;
}

// Whether enough blessings of the tiers before were bought.
bool IsOpen(const World& world, const Account& account, std::int64_t currency, std::int64_t tier)
{
    // A tier without a record, or without a requirement of this type, is open. With an amount of
    // 10, nine levels keep it shut and ten open it.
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

Json Done(bool okay)
{
    Json answer = Accept();
    answer.Set("okay"_sym, okay);
    return answer;
}

}

// One level of each id in the list, which may name a blessing several times. All of them or none.
Json PurchaseResetUpgrade(Visit& visit)
{
    const World& world = visit.world;
    const std::optional<Json> ids = Json::Parse(visit.request.Text("reset_upgrade_ids"), nullptr, visit.world.sent);
    if (!ids || Items(*ids).empty())
        return Refuse("No blessing was named");
    Account account = visit.GetAccount();
    Json purses = Json::Dictionary();
    for (const Json& one : Items(*ids)) {
        const std::int64_t id = one.To<std::int64_t>(-1);
        const Json& blessing = world.definitions.Find("reset_upgrade", id);
        const std::int64_t currency = blessing.Read("reset_currency_id"_sym, std::int64_t(0));
        const std::int64_t level = LevelOf(account, id);
        const Json& cost = blessing["cost"_sym];
        // The level is the one held before buying, so the first costs the base. With base 5 and
        // scaling 1.5, level 2 costs 5 * 2.25 = 11.25, rounded down to 11.
        const double price = std::floor(
            cost.Read("base_cost"_sym, 0.0) * std::pow(cost.Read("scaling"_sym, 0.0), static_cast<double>(level)));
        Json* purse = FindRecord(At(account.details, "reset_currencies"_sym), "currency_id"_sym, currency);
        // A missing purse gives -1, so one test below covers both no purse and too little in it.
        const double left = purse ? purse->Read("current_amount"_sym, 0.0) - price : -1;
        // Leaving here drops the copy, and with it whatever earlier ids in the list had changed.
        if (left < 0 || level >= blessing.Read("levels"_sym, std::int64_t(0))
            || !IsOpen(world, account, currency, blessing.Read("tier_id"_sym, std::int64_t(0))))
            return Done(false);
        purse->Set("current_amount"_sym, left);
        purse->Set("total_spent"_sym, purse->Read("total_spent"_sym, 0.0) + price);
        At(At(account.details, "reset_upgrade_levels"_sym), std::to_string(id)) = level + 1;
        Json& told = At(purses, std::to_string(currency));
        told.Set("reset_currency_amount"_sym, (*purse)["current_amount"_sym]);
        told.Set("reset_currency_spent"_sym, (*purse)["total_spent"_sym]);
    }
    visit.ChangeTo(std::move(account));
    Json answer = Done(true);
    answer.Set("reset_currencies"_sym, std::move(purses));
    return answer;
}

// Gives back what the blessings of a currency cost, less one in a hundred.
Json ResetResetUpgrades(Visit& visit)
{
    const std::int64_t currency = visit.request.Number("reset_currency_id", -1);
    Account& account = visit.Change();
    Json* purse = FindRecord(At(account.details, "reset_currencies"_sym), "currency_id"_sym, currency);
    if (!purse)
        return Refuse("There is no such currency");
    const double spent = purse->Read("total_spent"_sym, 0.0);
    // The part kept back is rounded up: of 250 spent, 2.5 becomes 3 and 247 return; of 1 spent,
    // nothing does.
    purse->Set("current_amount"_sym, purse->Read("current_amount"_sym, 0.0) + spent - std::ceil(spent * 0.01));
    purse->Set("total_spent"_sym, 0);
    for (const Json& blessing : Items(visit.world.definitions.Records("reset_upgrade")))
        if (blessing.Read("reset_currency_id"_sym, std::int64_t(0)) == currency)
            At(At(account.details, "reset_upgrade_levels"_sym), blessing.Read("id"_sym, std::string())) = 0;
    return Done(true);
}

}
