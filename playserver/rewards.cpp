/*
 * Gives an account its rewards, from lists in definitions and from chests. Award swaps what the
 * account has already for gems, sends items to BookItem and looks up the rest in the table of
 * Kinds. OpenChest draws cards, books each result at once and keeps the counter for a promised
 * epic item; its gifts go through Award. Everything is written straight into the account's
 * details, so a later reward sees what an earlier one has changed. The returned records tell the
 * client what was given.
 */
#include "playserver/rewards.h"

#include "base/number.h"
#include "base/random.h"
#include "base/text.h"
#include "playserver/seasons.h"
#include "playserver/visit.h"

#include <unordered_set>

namespace playserver
{

namespace
{

constexpr double secondsOfGold = 900; // a chest has the gold that so much time away brings
constexpr std::int64_t epic = 4;
constexpr std::int64_t levelsOfDuplicate[] = {0, 1, 2, 4, 8}; // by rarity

// Null for an empty list. The pointer leads into the list that was passed, so it holds only as
// long as that list stays unchanged.
template <class Item>
const Item* Draw(const std::vector<Item>& items)
{
    return items.empty()
        ? nullptr
        : &items[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(items.size())))];
}

// The list must not be empty. The card leaves the deck, so it can't come again before the deck is
// refilled.
const Json* TakeOne(std::vector<const Json*>& cards)
{
    const auto place = cards.begin() + base::SharedRandom().Next(0, static_cast<std::int32_t>(cards.size()));
    const Json* const card = *place;
    cards.erase(place);
    return card;
}

// The cards that a chest can hold for this account: none for cores before it has one.
std::vector<const Json*> CardsFor(const Account& account, const Json& details)
{
    // The cards point into the chest's definition and aren't copied.
    const bool hasCore = !Entries(account.details["tikkor_saves"_sym]).IsEmpty();
    std::vector<const Json*> cards;
    for (const Json& reward : Items(details["rewards"_sym]))
        if (hasCore || !reward.Read("for_cores"_sym, false))
            cards.push_back(&reward);
    return cards;
}

// Each rarity is three times as rare as the one before.
std::int64_t DrawRarity(const Json& details)
{
    // One chance in three to go up, again and again. From 1 to 4 that makes 18, 6, 2 and 1 in 27:
    // the highest takes all that is left, so it is half as frequent as the one below it. A lowest
    // rarity above the highest is returned as it is.
    const std::int64_t most = details.Read("max_rarity"_sym, std::int64_t(4));
    std::int64_t rarity = std::max<std::int64_t>(1, NumberOf(details, "min_rarity"_sym));
    while (rarity < most && base::SharedRandom().Next(0, 3) == 0)
        ++rarity;
    return rarity;
}

// During the first adventure things are for those who walk along: the others aren't known yet.
bool IsKnown(const Account& account, const Json& hero)
{
    return hero.Read("owned"_sym, false) && (!account.completed.empty() || NumberOf(hero, "level"_sym) > 0);
}

// An item for one of the account's heroes; nothing where there is none.
const Json* DrawItem(const World& world, const Account& account, const Json& reward, std::int64_t rarity)
{
    // An empty list means that the item may be for any known hero.
    const Json::List& only = Items(reward["for_ostvars"_sym]);
    std::unordered_set<std::int64_t> owners; // a thousand chests may be opened at once
    for (const Json& hero : Items(account.details["heroes"_sym]))
        if (IsKnown(account, hero) && (only.empty() || std::ranges::count(only, hero["hero_id"_sym]) > 0))
            owners.insert(NumberOf(hero, "hero_id"_sym));
    std::vector<const Json*> items;
    // The draw is among items, not heroes, so a hero with more items of this rarity is drawn more
    // often. No other rarity is tried when there is none, and OpenChest then gives gold.
    for (const Json& item : Items(world.definitions.Records("loot")))
        if (NumberOf(item, "rarity"_sym) == rarity && owners.contains(NumberOf(item, "hero_id"_sym)))
            items.push_back(&item);
    const Json* const* const drawn = Draw(items);
    return drawn ? *drawn : nullptr;
}

// The account's entry for a place where a hero wears something, or nothing.
Json* WornAt(Account& account, const Json& item)
{
    for (Json& worn : ListAt(account.details, "loot"_sym))
        if (worn["hero_id"_sym] == item["hero_id"_sym] && worn["slot_id"_sym] == item["slot_id"_sym])
            return &worn;
    return nullptr;
}

// A better item is put on and keeps the levels of the old one; another makes the worn one stronger.
Json BookItem(const World& world, Account& account, const Json& item)
{
    const std::int64_t rarity = NumberOf(item, "rarity"_sym);
    // An equal rarity counts as a duplicate. Over a worn item of rarity 2 with 6 levels, a find of
    // rarity 4 raises the rarity and leaves the 6; over a worn 4, a find of rarity 3 adds 4
    // levels.
    Json* worn = WornAt(account, item);
    Json reward;
    if (!worn || NumberOf(*worn, "rarity"_sym) < rarity) {
        reward.Set("add_item_id"_sym, item["id"_sym]);
        reward.Set("loot_action"_sym, "equip");
        // Must be asked before "rarity" is set below: WornItem searches by hero, slot and rarity,
        // and would name the new item afterwards.
        if (worn)
            reward.Set("remove_item_id"_sym, WornItem(world, *worn));
        else {
            worn = &ListAt(account.details, "loot"_sym).emplace_back();
            worn->Set("hero_id"_sym, item["hero_id"_sym]);
            worn->Set("slot_id"_sym, item["slot_id"_sym]);
            worn->Set("gild"_sym, 0);
            worn->Set("enchant"_sym, 0);
        }
        worn->Set("rarity"_sym, rarity);
    } else {
        // Goes by the rarity of the find, not of the worn item. The clamp keeps the index within
        // the table, so a rarity above 4 brings 8 levels as well.
        const std::int64_t levels = levelsOfDuplicate[std::clamp<std::int64_t>(rarity, 0, 4)];
        reward.Set("disenchant_item_id"_sym, item["id"_sym]);
        reward.Set("loot_action"_sym, "disenchant");
        reward.Set("disenchant_amount"_sym, levels);
        worn->Set("enchant"_sym, NumberOf(*worn, "enchant"_sym) + levels);
    }
    // Counts the finds in this place by rarity, duplicates included.
    Json& found = At(At(*worn, "found"_sym), std::to_string(rarity));
    found = found.To<std::int64_t>(0) + 1;
    return reward;
}

// The record of a list for this id, made if need be.
Json& EnsureRecord(Account& account, base::Symbol list, base::Symbol key, std::int64_t id)
{
    // The reference leads into the account's list, so it should be used before another record is
    // added there.
    Json* found = FindRecord(At(account.details, list), key, id);
    if (!found) {
        found = &ListAt(account.details, list).emplace_back();
        found->Set(key, id);
    }
    return *found;
}

Json BookPotion(Account& account, std::int64_t id)
{
    Gain(At(EnsureRecord(account, "buffs"_sym, "buff_id"_sym, id), "inventory_amount"_sym), 1);
    Json reward;
    reward.Set("add_inventory_buff_id"_sym, id);
    return reward;
}

Json Gold(double goldPerSecond)
{
    // Only tells of the gold and books nothing, as the client's party keeps it. At 2 a second it
    // is 1800; at 0.005 it would be 4, so the least of 10 counts. It goes out as text.
    Json reward;
    reward.Set("add_gold_amount"_sym, base::GeneralText(std::max(10.0, std::floor(goldPerSecond * secondsOfGold))));
    return reward;
}

}

// The worn entry has no item id of its own, so the definition is found by hero, slot and rarity; 0
// when none fits.
std::int64_t WornItem(const World& world, const Json& worn)
{
    for (const Json& item : Items(world.definitions.Records("loot")))
        if (worn["hero_id"_sym] == item["hero_id"_sym] && worn["slot_id"_sym] == item["slot_id"_sym]
            && worn["rarity"_sym] == item["rarity"_sym])
            return NumberOf(item, "id"_sym);
    return 0;
}

// --- Rewards that a definition names

namespace
{

// One reward on its way to its booking function. It holds references, so it serves for that call
// and isn't to be kept.
struct Reward {
    const World& world;
    Account& account;
    const Json& record;
    std::int64_t what; // an id, or the amount of what has none
    std::int64_t count;

    // Doesn't look for duplicates: Award has replaced what is owned before it comes to this.
    void Own(base::Symbol list) const { ListAt(account.details, list).push_back(what); }
    void GainStat(base::Symbol stat) const { Gain(At(At(account.details, "stats"_sym), stat), what); }
    Json& Core(std::int64_t id) const { return At(At(account.details, "tikkor_saves"_sym), std::to_string(id)); }
};

void UnlockFeat(const Reward& reward)
{
    // The reward names only the feat; its definition says whose it is. A record made here for a
    // missing hero has no "owned", so he still counts as not owned.
    const std::int64_t hero = NumberOf(reward.world.definitions.Find("hero_feat", reward.what), "hero_id"_sym);
    ListAt(EnsureRecord(reward.account, "heroes"_sym, "hero_id"_sym, hero), "unlocked_feats"_sym)
        .push_back(reward.what);
}

// Gives a core and its first pieces.
void UnlockCore(const Reward& reward)
{
    // "core_id" is set before the gifts are awarded, because it marks the core as owned. A gift
    // that named the same core would turn into gems and not start this again.
    Json& core = reward.Core(reward.what);
    core.Set("core_id"_sym, reward.what);
    core.Set("area_goal"_sym, 500);
    core.Set("grid"_sym, Json::List());
    const Json& definition = reward.world.definitions.Find("tikkor_core", reward.what);
    Award(reward.world, reward.account, definition["properties"_sym]["gifts"_sym]);
}

struct Kind {
    base::Symbol key; // the first that a record has says what it is
    void (*book)(const Reward&);
};

// Searched from the top, so the order decides for a record with several keys. "hero_id" stands
// last: a record that has it beside another key is booked as the other kind.
const std::vector<Kind>& Kinds()
{
    static const std::vector<Kind> kinds = {
        {"add_gold_amount"_sym, [](const Reward&) { }}, // the client's own party has it, and saves it
        {"award_gems"_sym, [](const Reward& r) { Gain(At(r.account.details, "red_rubies"_sym), r.what); }},
        {"add_soft_currency"_sym, [](const Reward& r) { Gain(At(r.account.details, "red_rubies"_sym), r.what); }},
        {"award_corrupted_gems"_sym, [](const Reward& r) { r.GainStat("corrupted_gems_earned"_sym); }},
        {"add_legendary_currency"_sym, [](const Reward& r) { r.GainStat("multiplayer_points"_sym); }},
        {"chest_type_id"_sym, [](const Reward& r) { Gain(ChestCount(r.account, r.what), r.count); }},
        {"add_inventory_buff_id"_sym,
            [](const Reward& r) {
                // Here "what" is the id and "count" says how many; for gems and crafting pieces
                // "what" is the amount itself.
                Gain(At(EnsureRecord(r.account, "buffs"_sym, "buff_id"_sym, r.what), "inventory_amount"_sym), r.count);
            }},
        {"unlock_hero_skin"_sym, [](const Reward& r) { r.Own("unlocked_hero_skins"_sym); }},
        {"unlock_familiar_skin"_sym, [](const Reward& r) { r.Own("unlocked_familiar_skins"_sym); }},
        {"unlock_click_skin"_sym,
            [](const Reward& r) { EnsureRecord(r.account, "clickskins"_sym, "click_skin_id"_sym, r.what); }},
        {"add_familiar_id"_sym,
            [](const Reward& r) {
                // Called for its effect alone: the familiar's record gets an "assignment" that can
                // be filled later.
                At(EnsureRecord(r.account, "familiars"_sym, "familiar_id"_sym, r.what), "assignment"_sym);
            }},
        {"unlock_hero_feat"_sym, UnlockFeat},
        {"add_tile_id"_sym,
            [](const Reward& r) {
                Gain(At(EnsureRecord(r.account, "tiles"_sym, "tile_id"_sym, r.what), "count"_sym), r.count);
            }},
        {"add_tikkor_crafting_pieces"_sym,
            [](const Reward& r) { Gain(At(r.account.details, "tikkor_components"_sym), r.what); }},
        {"unlock_tikkor_core"_sym, UnlockCore},
        {"award_tikkor_core_exp"_sym,
            [](const Reward& r) {
                // The key's value is the experience, so the core's id comes from a second field of
                // the record.
                Gain(At(r.Core(NumberOf(r.record, "tikkor_core_id"_sym)), "exp_total"_sym), r.what);
            }},
        {"add_time_gate_key_piece"_sym,
            [](const Reward& r) {
                // Goes by "count", not by the value of the key.
                Gain(At(At(r.account.details, "time_gates"_sym), "time_gate_key_pieces"_sym), r.count);
            }},
        {"unlock_season_pass"_sym,
            [](const Reward& r) { SeasonRecord(r.world, r.account).Set("has_season_pass"_sym, 1); }},
        {"buy_reward_tier"_sym, [](const Reward& r) { BoostSeason(r.world, r.account); }},
        {"hero_id"_sym,
            [](const Reward& r) { EnsureRecord(r.account, "heroes"_sym, "hero_id"_sym, r.what).Set("owned"_sym, 1); }},
    };
    return kinds;
}

// A kind of reward that an account can have only once.
struct Unique {
    base::Symbol key;
    std::string_view table;
    bool (*isOwned)(const Json& details, std::int64_t id);
};

// Looks through all heroes, as the reward doesn't say whose feat it is.
constexpr auto hasFeat = [](const Json& details, std::int64_t id) {
    return std::ranges::any_of(
        Items(details["heroes"_sym]), [=](const Json& hero) { return Holds(Items(hero["unlocked_feats"_sym]), id); });
};

// Heroes aren't listed here, since a second booking just sets "owned" again. Potions, chests and
// tiles add up, so they have no place here either.
const std::vector<Unique>& Uniques()
{
    static const std::vector<Unique> uniques = {
        {"unlock_hero_skin"_sym, "hero_skin",
            [](const Json& details, std::int64_t id) { return Holds(Items(details["unlocked_hero_skins"_sym]), id); }},
        {"unlock_familiar_skin"_sym, "familiar_skin",
            [](const Json& details, std::int64_t id) {
                return Holds(Items(details["unlocked_familiar_skins"_sym]), id);
            }},
        {"unlock_click_skin"_sym, "click_skin",
            [](const Json& details, std::int64_t id) {
                return FindRecord(details["clickskins"_sym], "click_skin_id"_sym, id) != nullptr;
            }},
        {"add_familiar_id"_sym, "familiar",
            [](const Json& details, std::int64_t id) {
                return FindRecord(details["familiars"_sym], "familiar_id"_sym, id) != nullptr;
            }},
        {"unlock_hero_feat"_sym, "hero_feat", hasFeat},
        {"unlock_tikkor_core"_sym, "tikkor_core",
            [](const Json& details, std::int64_t id) {
                // Asks for "core_id" and not just for an entry, because experience for a core that
                // isn't unlocked yet can make an entry without it.
                return details["tikkor_saves"_sym][std::string_view(std::to_string(id))].Has("core_id"_sym);
            }},
    };
    return uniques;
}

const Unique* FindOwned(const Account& account, const Json& reward)
{
    const auto found = std::ranges::find_if(Uniques(), [&](const Unique& one) {
        return reward.Has(one.key) && one.isOwned(account.details, NumberOf(reward, one.key));
    });
    return found == Uniques().end() ? nullptr : &*found;
}

// The gems for a reward that the account has already: half of its price in the shop.
std::int64_t GemsInstead(const World& world, const Unique& owned, const Json& reward)
{
    constexpr std::int64_t least = 50;
    const Json& cost = world.definitions.Find(owned.table, NumberOf(reward, owned.key))["cost"_sym];
    // With 500 in "soft_currency" it is 250; with 60 the half is 30, so the least of 50 counts.
    // Something without a price brings 50, too.
    return std::max({least, NumberOf(cost, "soft_currency"_sym) / 2, NumberOf(cost, "gems"_sym) / 2});
}

}

bool IsOwned(const Account& account, const Json& reward)
{
    return FindOwned(account, reward) != nullptr;
}

Json::List Award(const World& world, Account& account, const Json& rewards)
{
    Json::List given;
    for (const Json& wanted : Items(rewards)) {
        Json reward = wanted;
        // Tested anew for each reward, after the ones before it were booked: the same skin twice
        // in a list gives the skin and then gems. The gems go on through Kinds like any others.
        if (const Unique* const owned = FindOwned(account, wanted))
            reward = Json::Dictionary{{"award_gems"_sym, Json(GemsInstead(world, *owned, wanted))}};
        const Json& item = world.definitions.Find("loot", NumberOf(reward, "add_item_id"_sym));
        const auto kind
            = std::find_if(Kinds().begin(), Kinds().end(), [&](const Kind& one) { return reward.Has(one.key); });
        // An item comes first, whatever other keys the record has.
        if (!item.IsNothing()) {
            given.push_back(BookItem(world, account, item));
        } else if (kind != Kinds().end()) {
            // A missing count, or one below 1, gives one.
            kind->book({world, account, reward, NumberOf(reward, kind->key),
                std::max<std::int64_t>(1, reward.Read("count"_sym, std::int64_t(1)))});
            // The record as it was booked, so the client sees the gems and not the thing they
            // replaced.
            given.push_back(reward);
        } else {
            // Such a reward is left out of the result, and the rest of the list is still given.
            world.WarnOfContent(base::Concat("this server can't give the reward ", reward.Write()));
        }
    }
    return given;
}

// --- Chests

double GemPrice(const Json& cost)
{
    // A missing price refuses the call, so that it isn't taken for a price of 0.
    if (!cost.Has("soft_currency"_sym))
        throw Denial("This isn't sold for gems");
    return cost.Read("soft_currency"_sym, 0.0);
}

void SpendGems(Account& account, double price)
{
    Spend(At(account.details, "red_rubies"_sym), price);
    // The running total takes whole gems, so a fraction of the price is dropped here.
    Gain(At(account.details, "red_rubies_spent"_sym), static_cast<std::int64_t>(price));
}

Json& ChestCount(Account& account, std::int64_t type)
{
    // Kept under the id as text. The caller gets the entry itself and changes the number through
    // it.
    return At(At(account.details, "chests"_sym), std::to_string(type));
}

Json& LastBossWithChest(Account& account, std::int64_t adventure)
{
    return At(At(account.details, "bosses_with_chest"_sym), std::to_string(adventure));
}

std::string SureEpicStat(std::int64_t type)
{
    // Type 7 has "forced_win_counter_7". OpenChest reads and writes the counter under this name,
    // so a change of it would start all counters over.
    return base::Concat("forced_win_counter_", type);
}

Json::List OpenChest(const World& world, Account& account, const Json& chestType, double goldPerSecond)
{
    const Json& details = chestType["details"_sym];
    const Json& promise = details["forced_win"_sym];
    const std::string stat = SureEpicStat(NumberOf(chestType, "id"_sym));
    // The number of chests until there must be an epic item: 1 is this chest.
    const std::int64_t until
        = account.details["stats"_sym][std::string_view(stat)].To(NumberOf(promise, "first_count"_sym));
    // Without a promise no item is forced. The counter starts at "first_count" for an account that
    // hasn't one yet.
    bool isDue = promise.AsDictionary() && until <= 1, hasEpic = false;
    std::vector<const Json*> deck; // each card comes once, until all were drawn
    Json::List loot;
    // At least one card and at most 20, whatever the definition says.
    for (std::int64_t card = std::clamp<std::int64_t>(NumberOf(details, "num_items"_sym), 1, 20); card > 0; --card) {
        // With 3 cards and 5 draws, each card comes once and two of them come again.
        if (deck.empty())
            deck = CardsFor(account, details);
        // A chest without cards still gives things: an empty record counts as an item for any
        // known hero.
        const Json reward = deck.empty() ? Json() : *TakeOne(deck);
        const std::string kind = reward["reward"_sym].To<std::string>("item");
        // A due item is epic even if the chest's "max_rarity" is lower. Cards that aren't items
        // leave the promise open for the next one that is.
        const Json* const item
            = kind == "item" ? DrawItem(world, account, reward, isDue ? epic : DrawRarity(details)) : nullptr;
        const Json* const potion = kind == "buff" ? Draw(Items(reward["buff_ids"_sym])) : nullptr;
        const Json* const gift = kind == "gift" ? Draw(Items(reward["gifts"_sym])) : nullptr;
        if (item) {
            // A lucky epic item keeps the promise as well, and after it the other cards draw their
            // rarity as usual.
            if (NumberOf(*item, "rarity"_sym) >= epic) {
                hasEpic = true;
                isDue = false;
            }
            loot.push_back(BookItem(world, account, *item));
        } else if (gift)
            std::ranges::move(Award(world, account, Json::List{*gift}), std::back_inserter(loot));
        else if (potion)
            loot.push_back(BookPotion(account, potion->To<std::int64_t>(0)));
        else
            loot.push_back(Gold(goldPerSecond));
    }
    // With a "first_count" of 10, the first chest leaves 9 and the tenth finds 1 and is due. If no
    // epic item could be drawn then, the counter stays at 1 and the next chest is due again. An
    // epic item that comes as a gift isn't counted.
    if (promise.AsDictionary())
        At(At(account.details, "stats"_sym), stat)
            = hasEpic ? NumberOf(promise, "reset_count"_sym) : std::max<std::int64_t>(1, until - 1);
    return loot;
}

}
