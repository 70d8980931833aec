/*
 * Works out the costs of legendary items, which double with each level, and writes them into items
 * and into the client's answer.
 */
#include "playserver/forge.h"

#include <cmath>

namespace playserver
{

namespace
{

constexpr std::int64_t deity = 1; // whose favor lasts
constexpr std::int64_t favorForLevel = 25, favorSpent = 5;

}

Json ForgeDetails(const World& world, const Account& account)
{
    // A copy, so the added costs don't enter the account.
    Json forge = account.details["legendary_details"_sym];
    forge.Set("cost"_sym, reforgingCost);
    forge.Set("next_cost"_sym, reforgingCost);
    Json& costs = At(forge, "costs_by_hero"_sym);
    for (const Json& hero : Items(world.definitions.Records("hero")))
        costs.Set(base::Symbol(hero.Read("id"_sym, std::string())), forgingCost);
    return forge;
}

std::int64_t PaidForForging(std::int64_t level)
{
    // The sum of all steps: level 3 has cost 1000 + 2000 + 4000 = 7000.
    return level > 0 ? static_cast<std::int64_t>(forgingCost * (std::exp2(level) - 1)) : 0;
}

void SetForgedLevel(Json& item, std::int64_t level)
{
    item.Set("level"_sym, level);
    // At level 3 the next step costs 8000 points, requires 75 favor and spends 15.
    item.Set("upgrade_cost"_sym, forgingCost * std::exp2(level));
    item.Set("reset_currency_id"_sym, deity);
    item.Set("upgrade_favor_required"_sym, favorForLevel * level);
    item.Set("upgrade_favor_cost"_sym, favorSpent * level);
}

}
