/*
 * Decides whether an account meets conditions that content names by a text. IsMet picks the check
 * by "condition" and reads its numbers from the same record; the answers come from the account's
 * own lists or from patrons, events, gates and trials. AreMet asks it about the records of a list
 * in turn. The account is only read.
 */
#include "playserver/requirements.h"

#include "base/text.h"
#include "playserver/events.h"
#include "playserver/gates.h"
#include "playserver/patrons.h"
#include "playserver/trials.h"

namespace playserver
{

namespace
{

bool IsCompleted(const Account& account, std::int64_t adventure)
{
    return std::ranges::find(account.completed, adventure) != account.completed.end();
}

// The number of adventures completed in a campaign, or in all for 0.
std::int64_t AdventuresCompleted(const World& world, const Account& account, std::int64_t campaign)
{
    // An adventure without a campaign reads as 0, so it counts in the total but for no campaign
    // above 0.
    return std::ranges::count_if(account.completed, [&](std::int64_t id) {
        return campaign <= 0
            || world.definitions.Find("adventure", id).Read("campaign_id"_sym, std::int64_t(0)) == campaign;
    });
}

std::int64_t HeroesOwned(const Account& account)
{
    // The list can also have heroes who aren't owned, as a feat can be unlocked for one
    // beforehand, so its size wouldn't do.
    return std::ranges::count_if(
        Items(account.details["heroes"_sym]), [](const Json& hero) { return hero.Read("owned"_sym, false); });
}

bool IsOwned(const Account& account, std::int64_t id)
{
    const Json* const hero = FindRecord(account.details["heroes"_sym], "hero_id"_sym, id);
    return hero && hero->Read("owned"_sym, false);
}

double ItemLevels(const Account& account)
{
    // An item counts one more than its "enchant": items with 0 and 4 make 1 + 5 = 6.
    double levels = 0;
    for (const Json& item : Items(account.details["loot"_sym]))
        levels += item.Read("enchant"_sym, 0.0) + 1;
    return levels;
}

}

bool IsMet(const World& world, const Account& account, const Json& need)
{
    const std::string kind = need.Read("condition"_sym, std::string());
    // A missing number reads as 0, so a condition on a count that doesn't name one is met from the
    // start.
    const auto number = [&](base::Symbol key) { return need.Read(key, std::int64_t(0)); };
    if (kind == "adventure_complete")
        return IsCompleted(account, number("adventure_id"_sym));
    if (kind == "adventures_completed")
        return AdventuresCompleted(world, account, number("campaign_id"_sym)) >= number("count"_sym);
    if (kind == "valdruns_unlocked")
        return HeroesOwned(account) >= number("count"_sym);
    if (kind == "have_hero" || kind == "hero_available")
        return IsOwned(account, number("hero_id"_sym));
    if (kind == "total_item_levels")
        return ItemLevels(account) >= need.Read("levels"_sym, 0.0);
    if (kind == "patron_total_influence")
        return InfluenceEarned(account, number("patron_id"_sym)) >= need.Read("influence"_sym, 0.0);
    if (kind == "patron_perks_purchased")
        return PerkLevels(world, account, number("patron_id"_sym)) >= number("amount"_sym);
    if (kind == "event_active")
        return IsEventOn(world, number("event_id"_sym));
    // With a "valdrun_id" the open gate must be that one; without it any open gate will do.
    if (kind == "time_gate_open")
        return need.Has("valdrun_id"_sym) ? CurrentGate(world, account)["valdrun_id"_sym] == need["valdrun_id"_sym]
                                          : !CurrentGate(world, account).IsNothing();
    if (kind == "trials_active")
        return IsRunning(CampaignOf(world, account));
    // An unknown condition counts as not met, so a slip in the content keeps something locked and
    // shows up as a warning.
    world.WarnOfContent(base::Concat("nothing on this server can meet the condition \"", kind, "\""));
    return false;
}

bool AreMet(const World& world, const Account& account, const Json& needs)
{
    // An empty list is met. The first need that isn't met ends the search.
    return std::ranges::all_of(Items(needs), [&](const Json& need) { return IsMet(world, account, need); });
}

}
