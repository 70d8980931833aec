/*
 * Works out what the hero of the week can hand back, and carries it out. Redistributions only
 * reads the account: it adds up gems for feats, potions for item levels and scales for forged
 * levels, and puts them into an offer. Redistribute sets those things back, awards the offer's
 * rewards as they stand and returns the actions for the client. It doesn't work out the amounts
 * again, so the offer has to match the account's present state.
 */
#include "playserver/redistribution.h"

#include "base/text.h"
#include "playserver/amounts.h"
#include "playserver/forge.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

constexpr std::int64_t week = 7 * 24 * 3600;
constexpr std::int64_t smithPotion = 4, levelsOfPotion = 5;

// The division drops the rest: 12 levels give 2 potions, 4 give none.
Json HoursOfSmith(std::int64_t levels)
{
    Json potions;
    potions.Set("add_inventory_buff_id"_sym, smithPotion);
    potions.Set("count"_sym, levels / levelsOfPotion);
    return potions;
}

Json Scales(std::int64_t count)
{
    return Json::Dictionary{{"add_legendary_currency"_sym, Json(count)}};
}

const Json& ForgedItems(const Account& account, std::int64_t heroId)
{
    return account.details["legendary_details"_sym]["legendary_items"_sym][std::string_view(std::to_string(heroId))];
}

// The highest cost among the feat's sources, or 0 where none has one. Such a feat is lost without
// bringing gems.
std::int64_t PriceOf(const Json& feat)
{
    std::int64_t price = 0;
    for (const Json& source : Items(feat["sources"_sym]))
        price = std::max(price, source.Read("cost"_sym, std::int64_t(0)));
    return price;
}

}

Json Redistributions(const World& world, const Account& account)
{
    Json offers = Json::Dictionary();
    const Json::List& turns = Items(world.hidden.Records("redistribute"));
    // Also keeps the remainder below from dividing by zero.
    if (turns.empty())
        return offers;
    const std::int64_t now = world.clock.Now();
    // Weeks are counted from the clock's zero and the records take turns: with three of them,
    // weeks 0, 1, 2 and 3 get records 0, 1, 2 and 0. The account plays no part in it.
    const Json& turn = turns[static_cast<std::size_t>(now / week) % turns.size()];
    const std::int64_t heroId = turn.Read("hero_id"_sym, std::int64_t(0));

    Json::List losing, rewards;
    Json breakdown = Json::Dictionary();
    std::int64_t gems = 0, levels = 0, scales = 0;
    if (const Json* const hero = FindRecord(account.details["heroes"_sym], "hero_id"_sym, heroId))
        for (const Json& id : Items((*hero)["unlocked_feats"_sym])) {
            losing.push_back(Json::Dictionary{{"unlock_hero_feat"_sym, id}});
            gems += PriceOf(world.definitions.Find("hero_feat", id.To<std::int64_t>(0)));
        }
    for (const Json& item : Items(account.details["loot"_sym])) {
        if (item["hero_id"_sym] != Json(heroId))
            continue;
        Json::List parts;
        if (const std::int64_t raised = item.Read("enchant"_sym, std::int64_t(0)); raised > 0) {
            levels += raised;
            parts.push_back(HoursOfSmith(raised));
        }
        // Forged levels are kept by hero and slot, apart from the worn item, so they are looked up
        // by the item's slot.
        const Json& forged = ForgedItems(account, heroId)[std::string_view(item.Read("slot_id"_sym, std::string()))];
        if (const std::int64_t paid = PaidForForging(forged.Read("level"_sym, std::int64_t(0))); paid > 0) {
            scales += paid;
            parts.push_back(Scales(paid));
        }
        if (!parts.empty())
            breakdown.Set(base::Concat("loot_", WornItem(world, item)), std::move(parts));
    }
    if (gems > 0)
        rewards.push_back(Json::Dictionary{{"award_gems"_sym, Json(gems)}});
    // Levels of all items are added before they are divided: two items with 3 each make 6 and
    // bring one potion. The test is needed because Award raises a count of 0 to 1.
    if (levels >= levelsOfPotion)
        rewards.push_back(HoursOfSmith(levels));
    if (scales > 0)
        rewards.push_back(Scales(scales));
    // No offer without a gain, even where there is something to lose, such as 4 item levels and
    // nothing else.
    if (rewards.empty())
        return offers;

    Json& offer = At(offers, std::to_string(heroId));
    offer.Set("redistribute_id"_sym, turn["id"_sym]);
    offer.Set("hero_id"_sym, heroId);
    offer.Set("legendaries_only"_sym, false);
    // Runs from a full week at the turn down to 1 second, and is never 0.
    offer.Set("time_remaining"_sym, week - now % week);
    offer.Set("feat_ids_to_remove"_sym, std::move(losing));
    offer.Set("rewards"_sym, std::move(rewards));
    offer.Set("reward_breakdown"_sym, std::move(breakdown));
    return offers;
}

Json::List Redistribute(const World& world, Account& account, const Json& offer)
{
    Json::List actions;
    const auto tell = [&](std::string_view name, std::initializer_list<std::pair<base::Symbol, Json>> values) {
        Json& action = actions.emplace_back();
        action.Set("action"_sym, name);
        for (const auto& [key, value] : values)
            action.Set(key, value);
    };
    const std::int64_t heroId = offer.Read("hero_id"_sym, std::int64_t(0));
    if (Json* const hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, heroId)) {
        // The client is told of each feat before the list is emptied, since the loop reads that
        // very list.
        for (const Json& id : Items((*hero)["unlocked_feats"_sym]))
            tell("lock_feat", {{"feat_id"_sym, id}});
        hero->Set("unlocked_feats"_sym, Json::List());
        hero->Set("active_feats"_sym, Json::List());
    }
    for (Json& item : ListAt(account.details, "loot"_sym))
        if (item["hero_id"_sym] == Json(heroId) && item.Read("enchant"_sym, std::int64_t(0)) > 0) {
            item.Set("enchant"_sym, 0);
            tell("level_up_loot",
                {{"hero_id"_sym, heroId}, {"slot_id"_sym, item["slot_id"_sym]}, {"enchant_level"_sym, 0}});
        }
    // Asked first, because the loop below dereferences the hero's dictionary and a hero without
    // forged things may have none.
    if (ForgedItems(account, heroId).AsDictionary()) {
        Json& forged = At(At(account.details, "legendary_details"_sym), "legendary_items"_sym);
        for (auto& [slot, item] : *At(forged, std::to_string(heroId)).AsDictionary()) {
            SetForgedLevel(item, 0);
            item.Set("effect_id"_sym, 0);
            // Sent after the changes, so "legendary_data" shows the item as it is now.
            tell("upgrade_legendary",
                {{"hero_id"_sym, heroId}, {"slot_id"_sym, slot.Text()}, {"legendary_data"_sym, item}});
        }
    }
    // The rewards come before AmountsAfter, which is to tell the amounts that they lead to.
    Award(world, account, offer["rewards"_sym]);
    std::ranges::move(AmountsAfter(account, Items(offer["rewards"_sym]), Added::Nothing), std::back_inserter(actions));
    return actions;
}

}
