/*
 * Keeps what an account has with each patron: its purses, perks and shop purchases, and tells the
 * client about them. Everything rests on one record per patron in the account's details; RecordOf
 * reads it and tolerates its absence, while GetPatron gives it for writing and throws when the
 * patron is locked. Prices, limits and rules come from the world's definitions. Weekly counts
 * carry the number of their week and are void once that number is past, so nothing has to run when
 * a week ends.
 */
#include "playserver/patrons.h"

#include "base/text.h"
#include "playserver/purchases.h"
#include "playserver/requirements.h"
#include "playserver/rounds.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// An account that never met the patron gets an empty value, from which reads with a fallback give
// that fallback; callers need no test for null.
const Json& RecordOf(const Account& account, std::int64_t patron)
{
    static const Json none;
    const Json* const record = FindRecord(account.details["patrons"_sym], "patron_id"_sym, patron);
    return record ? *record : none;
}

// Counts are stored in dictionaries, whose keys are text, so the id is turned into text before the
// lookup.
const Json& CountOf(const Json& counts, const Json& id)
{
    return counts[std::string_view(id.To<std::string>({}))];
}

struct PurseKeys {
    base::Symbol current, earned, spent;
};

const PurseKeys& KeysOf(Purse purse)
{
    static const PurseKeys influence{
        "influence_current_amount"_sym, "influence_total_earned"_sym, "influence_total_spent"_sym};
    static const PurseKeys currency{
        "currency_current_amount"_sym, "currency_total_earned"_sym, "currency_total_spent"_sym};
    return purse == Purse::Influence ? influence : currency;
}

// A key that isn't there yet starts from 0.
void Add(Json& record, base::Symbol key, double more)
{
    record.Set(key, record.Read(key, 0.0) + more);
}

// --- Answers to the client

Json ShopItem(const World& world, const Account& account, const Json& item)
{
    // Limits and requirements are judged apart: the amount left is told even when unmet
    // requirements make the item unavailable.
    const std::int64_t left = LeftInShop(world, account, item);
    const bool isKnown = AreMet(world, account, item["requirements"_sym]);
    Json told;
    told.Set("available"_sym, left > 0 && isKnown);
    told.Set("available_amount"_sym, left);
    // Unmet requirements are named before a sold-out item, so a player who lacks both hears of the
    // requirements first.
    if (!isKnown)
        told.Set("reason"_sym, "patron_shop_stranger");
    else if (left == 0)
        told.Set("reason"_sym,
            item["properties"_sym].Has("max_per_week"_sym) ? "patron_shop_next_week"
                                                           : "already_purchased_max_allowed_amount");
    // If several requirements name influence, the last one is told.
    for (const Json& need : Items(item["requirements"_sym]))
        if (need.Has("influence"_sym))
            told.Set("influence_required"_sym, need["influence"_sym]);
    // FindRound with an empty "when" gives the week used throughout this code; the difference is
    // the seconds until the next one begins.
    if (left == 0 && item["properties"_sym].Has("max_per_week"_sym))
        told.Set("weekly_cooldown"_sym, FindRound({}, world.clock.Now()).next - world.clock.Now());
    return told;
}

Json Bar(const char* id, std::int64_t count, std::int64_t goal)
{
    Json bar;
    bar.Set("id"_sym, id);
    bar.Set("label"_sym, base::Concat("patron_", id));
    bar.Set("count"_sym, count);
    bar.Set("goal"_sym, goal);
    // A fraction, not a number out of a hundred: 3 of 4 gives 0.75. A goal of 0 counts as reached,
    // which also avoids dividing by zero.
    bar.Set("percent"_sym, goal > 0 ? static_cast<double>(count) / static_cast<double>(goal) : 1.0);
    return bar;
}

Json::List ProgressBars(const World& world, const Account& account, std::int64_t patron, const Json& record)
{
    std::int64_t adventures = 0, levels = 0, rewards = 0, bought = 0;
    // The comparison adds 1 for each adventure that has any reward for this patron, whatever the
    // reward is.
    for (const Json& adventure : Items(world.definitions.Records("adventure")))
        adventures += !adventure["patron_rewards"_sym][std::string_view(std::to_string(patron))].IsNothing();
    for (const Json& perk : Items(world.definitions.Records("patron_perk")))
        if (NumberOf(perk, "patron_id"_sym) == patron)
            levels += NumberOf(perk, "levels"_sym);
    // Only items with a lifetime limit count, on both sides of the bar; one that can be bought
    // without end would have no goal.
    for (const Json& item : Items(world.definitions.Records("patron_shop_item")))
        if (NumberOf(item, "patron_id"_sym) == patron && item["properties"_sym].Has("max_purchases"_sym)) {
            rewards += NumberOf(item["properties"_sym], "max_purchases"_sym);
            bought += CountOf(record["bought"_sym], item["id"_sym]).To<std::int64_t>(0);
        }
    return {Bar("adventures", std::ssize(Items(record["adventures"_sym])), adventures),
        Bar("perks_unlocked", PerkLevels(world, account, patron), levels), Bar("unique_shop_items", bought, rewards)};
}

Json Told(const World& world, const Account& account, const Json& patron)
{
    const std::int64_t id = NumberOf(patron, "id"_sym);
    // Begins as a copy of the stored record, so what the account holds, such as the purses, is
    // told along with the keys added here.
    Json told = RecordOf(account, id);
    told.Set("patron_id"_sym, id);
    // For a locked patron the client gets one true or false per unlock requirement, in the order
    // of the definition, and nothing of the shop or the bars.
    if (!IsUnlocked(account, id)) {
        Json::List met;
        for (const Json& need : Items(patron["unlock_requirements"_sym]))
            met.push_back(IsMet(world, account, need));
        told.Set("meets_requirements"_sym, std::move(met));
        return told;
    }
    told.Set("tier"_sym, 1);
    Json shop = Json::Dictionary();
    for (const Json& item : Items(world.definitions.Records("patron_shop_item")))
        if (NumberOf(item, "patron_id"_sym) == id)
            At(shop, item.Read("id"_sym, std::string())) = ShopItem(world, account, item);
    told.Set("shop_items"_sym, std::move(shop));
    // Passing the answer as the record works because it still holds the copied "adventures" and
    // "bought".
    told.Set("progress_bars"_sym, ProgressBars(world, account, id, told));
    Json earned;
    earned.Set("label"_sym, "patron_influence_earned");
    earned.Set("value"_sym, InfluenceEarned(account, id));
    told.Set("stats"_sym, Json::List{std::move(earned)});
    const std::int64_t week = FindRound({}, world.clock.Now()).next - world.clock.Now();
    told.Set("next_shop_reset"_sym, week);
    told.Set("next_free_play_reset"_sym, week);
    return told;
}

// Whether one of the patron's rules sends the hero away.
bool Refuses(const Json& rule, const Json& hero)
{
    // The rule's "tags" value is compared as a whole with each tag of the hero.
    const Json::List& tags = Items(hero["tags"_sym]);
    if (rule.Has("by_tags"_sym) && std::ranges::find(tags, rule["by_tags"_sym]["tags"_sym]) != tags.end())
        return true;
    const Json& sheet = hero["character_sheet_details"_sym];
    // One broken limit is enough to refuse. "lt" 13 turns away a 12 and lets a 13 pass; any other
    // comparison turns away values above the limit. A stat that the hero lacks counts as 0.
    return std::ranges::any_of(Items(rule["by_stat"_sym]["stats"_sym]), [&](const Json& limit) {
        const base::Symbol name(limit.Read("stat"_sym, std::string()));
        // Age stands directly on the character sheet, the other stats one level deeper.
        const double value = name == "age"_sym ? sheet.Read(name, 0.0) : sheet["ability_scores"_sym].Read(name, 0.0);
        const double than = limit.Read("value"_sym, 0.0);
        return limit["comp"_sym].To<std::string>({}) == "lt" ? value < than : value > than;
    });
}

}

// Locked patrons are told as well, so the client can show what they ask for.
void TellPatrons(const World& world, const Account& account, Json& answer)
{
    Json::List patrons;
    for (const Json& patron : Items(world.definitions.Records("patron")))
        patrons.push_back(Told(world, account, patron));
    answer.Set("patrons"_sym, std::move(patrons));
    answer.Set("patron_perks"_sym, account.details["patron_perks"_sym]);
    answer.Set("last_patron_perk_purchase"_sym, LastPurchase(account, perkPurchases));
}

bool IsUnlocked(const Account& account, std::int64_t patron)
{
    return NumberOf(RecordOf(account, patron), "unlocked"_sym) == 1;
}

// Only changes of the type below can send a hero away; a patron without any admits every hero.
bool Admits(const Json& patron, const Json& hero)
{
    return std::ranges::none_of(Items(patron["game_changes"_sym]["1"]), [&](const Json& change) {
        return change["type"_sym].To<std::string>({}) == "disallow_ostvars" && Refuses(change, hero);
    });
}

Json& GetPatron(Account& account, std::int64_t patron)
{
    if (!IsUnlocked(account, patron))
        throw Refusal("You don't know this patron yet");
    // The lookup can't come back empty here: IsUnlocked has just read its 1 from the same record.
    return *FindRecord(At(account.details, "patrons"_sym), "patron_id"_sym, patron);
}

// --- Purses

void AddToPatron(Account& account, std::int64_t patron, Purse purse, double amount)
{
    // Earnings for a locked patron are dropped silently, whereas spending from one throws in
    // GetPatron.
    if (!IsUnlocked(account, patron))
        return;
    Json& record = GetPatron(account, patron);
    Add(record, KeysOf(purse).current, amount);
    Add(record, KeysOf(purse).earned, amount);
}

void SpendFromPatron(Account& account, std::int64_t patron, Purse purse, double amount)
{
    Json& record = GetPatron(account, patron);
    // Spending leaves the earned total alone: after earning 500 and spending 200, current is 300,
    // earned 500 and spent 200. InfluenceEarned therefore doesn't fall when a perk is bought.
    Spend(At(record, KeysOf(purse).current), amount);
    Add(record, KeysOf(purse).spent, amount);
}

double InfluenceEarned(const Account& account, std::int64_t patron)
{
    return RecordOf(account, patron).Read("influence_total_earned"_sym, 0.0);
}

// Gives a place to write to inside the account. The reference is for use at once, as later changes
// to the record may move it.
Json& CountOfWeek(const World& world, Account& account, std::int64_t patron, std::string_view name)
{
    Json& record = GetPatron(account, patron);
    const std::int64_t week = FindRound({}, world.clock.Now()).number;
    // The first use in a new week drops the counts of all items together. A record without a week
    // reads as -1 and is set up the same way.
    if (record.Read("week"_sym, std::int64_t(-1)) != week) {
        record.Set("week"_sym, week);
        record.Set("this_week"_sym, Json::Dictionary());
    }
    return At(At(record, "this_week"_sym), name);
}

// --- Perks and shop

std::int64_t PerkLevels(const World& world, const Account& account, std::int64_t patron)
{
    std::int64_t levels = 0;
    // An owned perk holds only its id and level, so its patron has to be looked up in the
    // definitions.
    for (const Json& owned : Items(account.details["patron_perks"_sym])) {
        const Json& perk = world.definitions.Find("patron_perk", NumberOf(owned, "patron_perk_id"_sym));
        if (NumberOf(perk, "patron_id"_sym) == patron)
            levels += NumberOf(owned, "level"_sym);
    }
    return levels;
}

// The price of the next level, from the level owned now. With a base of 100 and a scaling of 1.5,
// levels 0 to 3 cost 100, 150, 225 and 337, the last rounded down from 337.5.
double PerkPrice(const World& world, const Account& account, std::int64_t id)
{
    const Json* const owned = FindRecord(account.details["patron_perks"_sym], "patron_perk_id"_sym, id);
    const double level = owned ? owned->Read("level"_sym, 0.0) : 0;
    const Json& cost = world.definitions.Find("patron_perk", id)["cost"_sym];
    return std::floor(cost.Read("base_cost"_sym, 0.0) * std::pow(cost.Read("scaling"_sym, 0.0), level));
}

// Every test comes before the spending, so a purchase that returns false costs nothing.
bool BuyPerk(const World& world, Account& account, std::int64_t id)
{
    const Json& perk = world.definitions.Find("patron_perk", id);
    const std::int64_t patron = NumberOf(perk, "patron_id"_sym);
    const Json::List& tiers = Items(world.definitions.Records("patron_perk_tier"));
    // Tiers belong to a patron, so both ids must match; a perk whose tier isn't found can't be
    // bought.
    const auto tier = std::ranges::find_if(tiers, [&](const Json& one) {
        return NumberOf(one, "patron_id"_sym) == patron && one["tier_id"_sym] == perk["tier_id"_sym];
    });
    if (!IsUnlocked(account, patron) || tier == tiers.end() || !AreMet(world, account, (*tier)["requirements"_sym]))
        return false;
    Json* owned = FindRecord(At(account.details, "patron_perks"_sym), "patron_perk_id"_sym, id);
    const std::int64_t level = owned ? NumberOf(*owned, "level"_sym) : 0;
    const double price = PerkPrice(world, account, id);
    // A perk at its highest level is refused, and so is a price above the influence at hand; a
    // price equal to it is fine.
    if (level >= NumberOf(perk, "levels"_sym)
        || RecordOf(account, patron).Read("influence_current_amount"_sym, 0.0) < price)
        return false;
    SpendFromPatron(account, patron, Purse::Influence, price);
    if (!owned) {
        // The record is made only once the price is paid, so no perk of level 0 is left behind by
        // a refusal.
        owned = &ListAt(account.details, "patron_perks"_sym).emplace_back();
        owned->Set("patron_perk_id"_sym, id);
    }
    owned->Set("level"_sym, level + 1);
    return true;
}

// The tighter of two limits counts. With 10 in all and 9 bought, and 3 a week and 1 bought this
// week, min(1, 2) leaves 1.
std::int64_t LeftInShop(const World& world, const Account& account, const Json& item)
{
    const Json& record = RecordOf(account, NumberOf(item, "patron_id"_sym));
    const Json& limits = item["properties"_sym];
    // Without a lifetime limit the largest 32-bit number stands in for it, so the weekly limit, if
    // there is one, decides.
    std::int64_t left = limits.Read("max_purchases"_sym, std::numeric_limits<std::int32_t>::max())
        - CountOf(record["bought"_sym], item["id"_sym]).To<std::int64_t>(0);
    if (limits.Has("max_per_week"_sym)) {
        // The account can't be changed here, so counts of an earlier week are read as 0 and stay
        // stored until CountOfWeek clears them.
        const bool isThisWeek = record.Read("week"_sym, std::int64_t(-1)) == FindRound({}, world.clock.Now()).number;
        const Json& bought = CountOf(record["this_week"_sym], item["id"_sym]);
        left = std::min(left, NumberOf(limits, "max_per_week"_sym) - (isThisWeek ? bought.To<std::int64_t>(0) : 0));
    }
    // More purchases than the limit allows, as after a limit was lowered, give 0 and no negative
    // amount.
    return std::max<std::int64_t>(0, left);
}

}
