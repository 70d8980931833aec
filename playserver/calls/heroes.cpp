/*
 * Changes heroes and their equipment at the player's request: items are forged, raised and given
 * other effects, feats are sold, heroes move between parties, and offers to redistribute a hero
 * are taken up. The forge calls share one record per hero and slot within "legendary_details",
 * found by LegendaryItem; a level of 0 there means that the item isn't forged yet. They check
 * before they pay through SpendPoints, and answer with TellForge, which describes the account as
 * it then is. The calls for talents and portraits change nothing in the account.
 */
#include "base/log.h"
#include "base/random.h"
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/calls.h"
#include "playserver/favors.h"
#include "playserver/forge.h"
#include "playserver/history.h"
#include "playserver/redistribution.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

constexpr std::int64_t epic = 4;

// The keys come from the request as text. An item that was never forged has no level, so callers
// read it as 0.
Json& LegendaryItem(Account& account, const Visit& visit)
{
    Json& items = At(At(account.details, "legendary_details"_sym), "legendary_items"_sym);
    return At(At(items, visit.request.Text("hero_id")), visit.request.Text("slot_id"));
}

// Draws one of the effects that the hero can have, each on three items at most. It differs from the one before, if
// there is another.
std::int64_t DrawEffect(const Account& account, const Json& hero, std::int64_t before)
{
    constexpr std::int64_t mostOfOne = 3;
    const Json& items = account.details["legendary_details"_sym]["legendary_items"_sym];
    // An effect is free while fewer than three of this hero's items have it; other heroes' items
    // don't count.
    const auto isFree = [&](std::int64_t effect) {
        return std::ranges::count_if(Entries(items[base::Symbol(hero.Read("id"_sym, std::string()))]),
                   [=](const auto& item) { return item.value["effect_id"_sym] == Json(effect); })
            < mostOfOne;
    };
    std::vector<std::int64_t> effects;
    for (const Json& id : Items(hero["properties"_sym]["legendary_effect_id"_sym]))
        if (const std::int64_t effect = id.To<std::int64_t>(0); effect != before && isFree(effect))
            effects.push_back(effect);
    // Giving back the old effect is the sign that nothing else is left: CraftLegendaryItem passes
    // 0 and denies on 0, ChangeLegendaryItem denies when the effect stays the same.
    if (effects.empty())
        return before;
    return effects[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(effects.size())))];
}

void SpendPoints(Account& account, double price)
{
    Spend(At(At(account.details, "stats"_sym), "multiplayer_points"_sym), price);
}

Json TellForge(const Visit& visit)
{
    const Account& account = visit.GetAccount();
    Json answer = Accept();
    answer.Set("legendary_details"_sym, ForgeDetails(visit.world, account));
    answer.Set("recent_legendary_heroes"_sym, account.details["recent_legendary_heroes"_sym]);
    answer.Set("points"_sym, account.details["stats"_sym].Read("multiplayer_points"_sym, 0.0));
    return answer;
}

}

// --- The forge

Json GetLegendaryDetails(Visit& visit)
{
    return TellForge(visit);
}

Json CraftLegendaryItem(Visit& visit)
{
    const Json& hero = visit.GetRecord("hero", "hero_id");
    const std::int64_t slot = visit.GetNumber("slot_id");
    Account& account = visit.Change();
    const Json::List& worn = Items(account.details["loot"_sym]);
    // The hero has to wear something of rarity 4 or more in this very slot.
    const bool isEpic = std::any_of(worn.begin(), worn.end(), [&](const Json& item) {
        return item["hero_id"_sym] == hero["id"_sym] && item["slot_id"_sym] == Json(slot)
            && item.Read("rarity"_sym, std::int64_t(0)) >= epic;
    });
    Json& item = LegendaryItem(account, visit);
    const std::int64_t effect = DrawEffect(account, hero, 0);
    if (!isEpic || effect == 0 || item.Read("level"_sym, 0) > 0)
        throw Denial("This item can't be forged");
    SetForgedLevel(item, 1);
    item.Set("effect_id"_sym, effect);
    SpendPoints(account, forgingCost);
    Json::List& recent = ListAt(account.details, "recent_legendary_heroes"_sym);
    // Erasing first keeps a hero from standing in the list twice. With 7, 3, 9, 2, 5, forging for
    // 9 gives 9, 7, 3, 2, 5, and forging for 8 gives 8, 7, 3, 9, 2.
    std::erase(recent, hero["id"_sym]);
    recent.insert(recent.begin(), hero["id"_sym]);
    // The minimum keeps a shorter list from being filled up to five with empty entries.
    recent.resize(std::min<std::size_t>(recent.size(), 5));
    return TellForge(visit);
}

Json UpgradeLegendaryItem(Visit& visit)
{
    Account& account = visit.Change();
    Json& item = LegendaryItem(account, visit);
    const std::int64_t level = item.Read("level"_sym, std::int64_t(0));
    if (level < 1)
        throw Denial("This item isn't legendary");
    const std::int64_t deity = item.Read("reset_currency_id"_sym, std::int64_t(0));
    const auto favorNeeded = item.Read("upgrade_favor_required"_sym, 0.0);
    Json* const purse = FindPurse(account, deity);
    // Two amounts are at work: the favor required must merely be there, while the favor cost is
    // what gets spent below. Without a purse the player has 0, which is enough for items that
    // require none.
    if (favorNeeded > (purse ? purse->Read("current_amount"_sym, 0.0) : 0))
        throw Denial("You have too little favor for this item");
    if (purse)
        Spend(At(*purse, "current_amount"_sym), item.Read("upgrade_favor_cost"_sym, 0.0));
    // Costs are read from the item at its present level, so SetForgedLevel has to come after them.
    SpendPoints(account, item.Read("upgrade_cost"_sym, forgingCost));
    SetForgedLevel(item, level + 1);
    Json answer = TellForge(visit);
    if (purse) {
        answer.Set("favor_id"_sym, deity);
        answer.Set("favor"_sym, (*purse)["current_amount"_sym]);
    }
    return answer;
}

Json ChangeLegendaryItem(Visit& visit)
{
    const Json& hero = visit.GetRecord("hero", "hero_id");
    Account& account = visit.Change();
    Json& item = LegendaryItem(account, visit);
    if (item.Read("level"_sym, 0) < 1)
        throw Denial("This item isn't legendary");
    const std::int64_t before = item.Read("effect_id"_sym, std::int64_t(0)), effect = DrawEffect(account, hero, before);
    // Comes before the payment, so a draw without an alternative costs nothing.
    if (effect == before)
        throw Denial("There is no other bonus for this item");
    item.Set("effect_id"_sym, effect);
    SpendPoints(account, reforgingCost);
    return TellForge(visit);
}

// --- Feats and parties

Json PurchaseFeat(Visit& visit)
{
    const Json& feat = visit.GetRecord("hero_feat", "feat_id");
    const Json::List& sources = Items(feat["sources"_sym]);
    const auto price = [](const Json& source) { return source.Read("cost"_sym, 0.0); };
    // The first source with a cost above 0 is the sale for gems; sources without a cost are passed
    // over.
    const auto gems = std::find_if(sources.begin(), sources.end(), [&](const Json& one) { return price(one) > 0; });
    if (gems == sources.end())
        throw Denial("This isn't sold for gems");
    visit.CheckPrice(price(*gems), "hero_feat", {feat});
    Account& account = visit.Change();
    Json* const hero
        = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, feat.Read("hero_id"_sym, std::int64_t(0)));
    if (!hero)
        throw Refusal("This hero doesn't exist");
    Json::List& unlocked = ListAt(*hero, "unlocked_feats"_sym);
    if (std::find(unlocked.begin(), unlocked.end(), feat["id"_sym]) != unlocked.end())
        throw Denial("You have this already");
    unlocked.push_back(feat["id"_sym]);
    // A copy, as SpendGems changes the balance and NoteGems is to get the former one.
    const Json before = account.details["red_rubies"_sym];
    SpendGems(account, price(*gems));
    NoteGems(visit.world, account, before);
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("price"_sym, (*gems)["cost"_sym]);
    return answer;
}

// Heroes leave their parties for another. Heroes without a party may come as well.
Json MoveValdrunInstance(Visit& visit)
{
    Account& account = visit.Change();
    const Party* const to = account.FindParty(visit.GetNumber("new_instance_id"));
    if (!to)
        throw Refusal("This party doesn't exist");
    const std::string ids = visit.request.Text("hero_ids");
    for (std::size_t from = 0; from < ids.size();) {
        // After the last id there is no comma, and the minimum turns "not found" into the end of
        // the text. For "12,7" the ids end at 2 and 4, and the loop stops with from at 5.
        const std::size_t end = std::min(ids.find(',', from), ids.size());
        const Json id = ids.substr(from, end - from);
        from = end + 1;
        Json* const hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id.To<std::int64_t>(-1));
        if (!hero || !hero->Read("owned"_sym, false))
            throw Refusal("This hero isn't yours");
        // A hero who is there already keeps level and upgrades.
        if (hero->Read("game_instance_id"_sym, std::int64_t(0)) == to->id)
            continue;
        // Called while the record still names the old party, which the next line overwrites.
        LeaveParty(account, *hero);
        hero->Set("game_instance_id"_sym, to->id);
        hero->Set("level"_sym, 0);
        hero->Set("upgrades"_sym, Json::List());
        hero->Set("specialization_choices"_sym, Json::List());
    }
    return Accept();
}

// --- What heroes give back

Json GetRedistributeHero(Visit& visit)
{
    Json answer = Accept();
    answer.Set("redistribute_hero"_sym, Redistributions(visit.world, visit.GetAccount()));
    return answer;
}

Json RedistributeHero(Visit& visit)
{
    // The offers are worked out anew and the request's number must match, so an outdated one is
    // refused. They are held here by value, so the chosen offer stays valid while Redistribute
    // changes the account.
    const Json offers = Redistributions(visit.world, visit.GetAccount());
    const Json& offer = offers[std::string_view(visit.request.Text("hero_id"))];
    if (offer.IsNothing() || offer["redistribute_id"_sym] != Json(visit.GetNumber("redistribute_id")))
        throw Refusal("This offer is over. The hero keeps feats and equipment.");
    Json answer = Accept();
    answer.Set("actions"_sym, Redistribute(visit.world, visit.Change(), offer));
    return answer;
}

// Heroes learn by upgrades and feats.
Json NoTalents(Visit&)
{
    throw Denial("There are no talents to learn");
}

// The tables are written by hand. The log has the line to put there.
Json QaUpdateHeroPortraitInfo(Visit& visit)
{
    visit.NeedAdmin();
    const Json& hero = visit.GetRecord("hero", "hero_id");
    const auto text = [&](std::string_view name) { return Shown(visit.request.Text(name)); };
    base::Log::Info(base::Concat("portrait of ", hero.Read("name"_sym, std::string()), ": centre ",
        text("portrait_offset_x"), ", ", text("portrait_offset_y"), ", scale ", text("portrait_scale")));
    return Accept();
}

}
