/*
 * Sells and opens chests, hands out those of bosses and of compensations, shows the history, and
 * uses potions whose effect the server works out itself. A handler checks the request, changes the
 * account, and answers with loot or with actions by which the client makes the same change.
 * Amounts are copied before anything is spent or gained, because the history wants before and
 * after. Chests are paid for in gems or in event tokens, depending on their definition. What isn't
 * allowed ends in a thrown Refusal or Denial.
 */
#include "base/codec.h"
#include "base/number.h"
#include "base/random.h"
#include "base/text.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/events.h"
#include "playserver/history.h"
#include "playserver/offers.h"
#include "playserver/potions.h"
#include "playserver/rewards.h"
#include "playserver/shop.h"

namespace playserver
{

namespace
{

// Bounds the loops that open chests or use potions one by one. 1000 still passes, 1001 doesn't.
constexpr std::int64_t mostAtOnce = 1000;

// Zero and less are refused as well. Prices are multiplied by this count, so a negative one would
// turn a price into a gain.
std::int64_t CountSent(const Visit& visit)
{
    const std::int64_t count = visit.GetNumber("count");
    if (count < 1 || count > mostAtOnce)
        throw Refusal("So many chests can't be handled at once");
    return count;
}

// The checksum is the MD5 of the subject followed directly by the phrase. The subject has to be
// the very text that the client hashed: "1e5" and "100000" are the same number but give different
// sums.
void CheckPhrase(const Visit& visit, std::string_view subject, std::string_view phrase)
{
    const std::string checksum = base::Md5(base::AsBytes(base::Concat(subject, phrase)));
    if (!base::SameSecret(checksum, visit.request.Text("checksum")))
        throw Refusal("The chest's checksum is wrong");
}

// Has to run while the loot is still in place, before the answer takes it. Of 35 rewards the entry
// lists the first 30 and then one with plus_more_loot 5; with exactly 30 there is no such extra.
void NoteOpening(Visit& visit, std::int64_t type, std::int64_t before, std::int64_t used, const Json::List& loot)
{
    constexpr std::size_t mostShown = 30;
    Json info;
    info.Set("chest_type_id"_sym, type);
    Json& chests = At(info, "chests"_sym);
    // The assignment replaces the whole value, so "used" can only be set after it.
    chests = FromTo(before, before - used);
    chests.Set("used"_sym, used);
    Json::List& shown = ListAt(info, "loot"_sym);
    shown.assign(loot.begin(), loot.begin() + static_cast<std::ptrdiff_t>(std::min(loot.size(), mostShown)));
    if (loot.size() > mostShown)
        shown.push_back(Json::Dictionary{{"plus_more_loot"_sym, Json(loot.size() - mostShown)}});
    Note(visit.world, visit.Change(), Entry::Chests, std::move(info), visit.GetParty().id);
}

// `spent`: the amount before and after, with the "type" rubies or the "graphic_id" of the currency.
void NoteBuying(const World& world, Account& account, std::int64_t type, const Json& before, Json spent)
{
    // Call this after the chests were added, since the amount after is read from the account here.
    // A type that the account never had has nothing as its count before, which is noted as 0.
    Json info;
    info.Set("chest_type_id"_sym, type);
    info.Set("chests"_sym, FromTo(before.IsNothing() ? Json(0) : before, ChestCount(account, type)));
    info.Set("currency"_sym, std::move(spent));
    Note(world, account, Entry::Chests, std::move(info));
}

// Buys chests of an event for its tokens.
Json BuyForTokens(Visit& visit, const Json& type, std::int64_t count)
{
    const Json& cost = type["details"_sym]["cost"_sym];
    const std::int64_t event = cost.Read("event_id"_sym, std::int64_t(0));
    const std::int64_t price = cost.Read("event_currency"_sym, std::int64_t(0)) * count;
    if (!IsEventOn(visit.world, event))
        throw Denial("This event is over");
    visit.CheckPrice(static_cast<double>(price), "chest_type", {type});
    Account& account = visit.Change();
    Json& tokens = EventTokens(visit.world, account, event);
    // A copy, because `tokens` is a reference into the account and Spend changes what it refers
    // to.
    const Json tokensBefore = tokens;
    Spend(tokens, static_cast<double>(price));
    Json spent = FromTo(tokensBefore, tokens);
    const Json& token = visit.world.hidden.Find("special_event", event)["details"_sym]["event_token"_sym];
    spent.Set("graphic_id"_sym, token["graphic_id"_sym]);
    const std::int64_t id = type.Read("id"_sym, std::int64_t(0));
    const Json before = ChestCount(account, id);
    Gain(ChestCount(account, id), count);
    NoteBuying(visit.world, account, id, before, std::move(spent));
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("currency_spent"_sym, price);
    const Json gift = Json::Dictionary{{"chest_type_id"_sym, type["id"_sym]}};
    // With Added::Nothing the client is taken to add no gift by itself, so the new number of
    // chests is told in full. The tokens go the other way: the action after it says how many to
    // remove, not how many are left.
    Json::List actions = AmountsAfter(account, {gift}, Added::Nothing);
    Json& paid = actions.emplace_back();
    paid.Set("action"_sym, "remove_event_tokens");
    paid.Set("event_id"_sym, event);
    paid.Set("removed"_sym, price);
    answer.Set("actions"_sym, std::move(actions));
    return answer;
}

}

// --- Chests

Json BuySoftCurrencyChest(Visit& visit)
{
    const Json& type = visit.GetRecord("chest_type", "chest_type_id");
    const std::int64_t count = CountSent(visit);
    // The same call serves both kinds of price. A cost with event_currency goes to the tokens, and
    // only the rest reaches the gems.
    if (type["details"_sym]["cost"_sym].Has("event_currency"_sym))
        return BuyForTokens(visit, type, count);
    const double price = GemPrice(type["details"_sym]["cost"_sym]) * static_cast<double>(count);
    visit.CheckPrice(price, "chest_type", {type});
    Account& account = visit.Change();
    const Json gemsBefore = account.details["red_rubies"_sym];
    SpendGems(account, price);
    Json spent = FromTo(gemsBefore, account.details["red_rubies"_sym]);
    spent.Set("type"_sym, "rubies");
    const std::int64_t id = type.Read("id"_sym, std::int64_t(0));
    const Json before = ChestCount(account, id);
    // `before` was read ahead of this, so chests of the same type among the promoted gifts show up
    // in the history's difference. The reference to the count is fetched only afterwards, since
    // Award changes the account.
    Json::List promoted = Award(visit.world, account, PromotedWith(visit.world, account, id, count));
    Json& chests = ChestCount(account, id);
    Gain(chests, count);
    NoteBuying(visit.world, account, id, before, std::move(spent));
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("chest_count"_sym, chests);
    answer.Set("currency_spent"_sym, static_cast<std::int64_t>(price));
    answer.Set("currency_remaining"_sym, At(account.details, "red_rubies"_sym));
    answer.Set("loot_details"_sym, std::move(promoted));
    return answer;
}

Json OpenGenericChest(Visit& visit)
{
    const Json& type = visit.GetRecord("chest_type", "chest_type_id");
    const std::int64_t count = CountSent(visit);
    Party& party = visit.ChangeParty(); // whose gold is meant
    // Stays text until the checksum has been compared, as a number might not print the same way
    // again. Later a text that can't be read as a number counts as 0 gold per second.
    const std::string gold = visit.request.Text("gold_per_second");
    CheckPhrase(visit, gold, visit.world.settings.chestPhrase);
    Account& account = visit.Change();
    const std::int64_t id = type.Read("id"_sym, std::int64_t(0));
    const std::int64_t before = ChestCount(account, id).To<std::int64_t>(0);
    if (before < count)
        throw Denial("You don't have that many of these chests"); // another game may have opened them

    // Each chest is opened on its own and may give several rewards, so the list can be longer than
    // the count.
    Json::List loot;
    for (std::int64_t i = 0; i < count; ++i)
        for (Json& reward : OpenChest(visit.world, account, type, base::ParseReal(gold).value_or(0)))
            loot.push_back(std::move(reward));
    // Gold is booked here, too: the game may end before its next save.
    for (const Json& reward : loot)
        if (reward.Has("add_gold_amount"_sym) && party.Adventure() != -1)
            party.details.Set("gold"_sym, SumOfGold(party.details["gold"_sym], reward["add_gold_amount"_sym]));
    // The client is told the same before - count further down, so both sides end at one number:
    // with 12 held and 10 opened, 2.
    ChestCount(account, id) = before - count;
    Gain(At(At(account.details, "stats"_sym), base::Concat("chests_opened_type_", id)), count);
    // The answer below moves the loot away, so the note has to be made first.
    NoteOpening(visit, id, before, count, loot);

    Json update;
    update.Set("action"_sym, "update_chest_count");
    update.Set("chest_type_id"_sym, id);
    update.Set("count"_sym, before - count);
    Json answer = Accept();
    answer.Set("loot_details"_sym, std::move(loot));
    Json::List& actions = ListAt(answer, "actions"_sym);
    actions.push_back(std::move(update));
    const std::string sureEpic = SureEpicStat(id);
    // Sent only if the account has this stat after the opening; otherwise the client's value is
    // left alone.
    if (const Json& left = account.details["stats"_sym][std::string_view(sureEpic)]; !left.IsNothing()) {
        Json& action = actions.emplace_back();
        action.Set("action"_sym, "update_stat");
        action.Set("stat"_sym, sureEpic);
        action.Set("value"_sym, left);
    }
    return answer;
}

// A boss who was beaten may have sat on a chest: one for each boss of an adventure.
Json AddNormalChest(Visit& visit)
{
    constexpr std::int64_t silver = 1;
    const std::int64_t area = visit.GetNumber("area_id");
    CheckPhrase(visit, std::to_string(area), visit.world.settings.bossChestPhrase);
    Account& account = visit.Change();
    // The party must have got past the boss, not just reached him: for area 10 a highest_area of
    // 11 will do, 10 won't. The area must also lie beyond the last one that gave a chest in this
    // adventure. A party without a highest_area counts as being in area 1.
    const auto hasChest = [&](const Party& party) {
        return party.details.Read("highest_area"_sym, std::int64_t(1)) > area
            && area > LastBossWithChest(account, party.Adventure()).To<std::int64_t>(0);
    };
    const auto party = std::ranges::find_if(account.parties, hasChest);
    // Bosses count at areas 5, 10, 15 and so on. Zero is a multiple of five too, hence the first
    // test. The last test guards the use of `party` below.
    if (area < 1 || area % 5 != 0 || party == account.parties.end())
        throw Denial("There is nothing here");
    // The mark belongs to the adventure, not to the party, so a second party there can't claim the
    // same boss. It only moves up: after a chest for area 15, the one for area 10 can no longer be
    // had.
    LastBossWithChest(account, party->Adventure()) = area;
    Json chest;
    chest.Set("chest_type_id"_sym, silver);
    chest.Set("count"_sym, 1);
    Json answer = Accept();
    answer.Set("loot_details"_sym, Award(visit.world, account, Json::List{std::move(chest)}));
    return answer;
}

// Gifts for everybody, because something went wrong.
Json ClaimCompensationChests(Visit& visit)
{
    Json::List loot;
    for (const Json* const gift : OpenCoupons(visit.world, visit.GetAccount(), "compensation"))
        std::ranges::move(Redeem(visit.world, visit.Change(), *gift), std::back_inserter(loot));
    // Reached both when no coupon is open and when the open ones held no gifts.
    if (loot.empty())
        throw Denial("There is nothing to claim");
    return AcceptWith(visit.Change(), std::move(loot));
}

Json GetPlayHistory(Visit& visit)
{
    const Json kinds = visit.request.Has("types") ? visit.GetJson("types") : Json();
    // Pages count from 1; a smaller number shows the first page.
    return HistoryPage(visit.world, visit.GetAccount(), kinds, std::max<std::int64_t>(1, visit.GetNumber("page")));
}

// --- Potions whose work the server does

namespace
{

// Uses a potion on an item. Returns the action that makes the same change on the client.
using Craft = Json (*)(Json& item, std::int64_t amount);

// Reads the enchant level from the item as it stands, so a craft has to change the item first if
// the client is to get the new level.
Json ActionFor(const Json& item, std::string_view name)
{
    Json action;
    action.Set("action"_sym, name);
    for (const base::Symbol key : {"hero_id"_sym, "slot_id"_sym})
        action.Set(key, item[key]);
    action.Set("enchant_level"_sym, item["enchant"_sym]);
    return action;
}

// An item at level 4 that gains 2 ends at 6, and the action carries both the new level 6 and the
// amount 2.
Json LevelUp(Json& item, std::int64_t levels)
{
    Gain(At(item, "enchant"_sym), levels);
    Json action = ActionFor(item, "level_up_loot");
    action.Set("amount"_sym, levels);
    return action;
}

// The shine is a template argument so that each one gives a plain function that fits Craft. The
// amount is ignored, as polishing sets a shine instead of adding to it.
template <int shine>
Json Polish(Json& item, std::int64_t)
{
    item.Set("gild"_sym, shine);
    Json action = ActionFor(item, "gild_loot");
    action.Set("gild_level"_sym, shine);
    action.Set("new_rarity"_sym, item["rarity"_sym]);
    return action;
}

// Ties the word that begins a potion's effect to its work and to the items it may touch.
// UseServerBuff looks up the row, and ItemsToCraft applies the limit.
struct CraftOf {
    std::string_view effect;
    Craft craft;
    int shineBelow; // only items that shine less can be worked on
};

// For polishing, the limit equals the shine that is given, so an item is never polished to what it
// already has: Polish<2> takes items with 0 or 1. Levelling takes 0, 1 and 2.
constexpr CraftOf crafts[] = {
    {"level_up_loot", LevelUp, 3},
    {"shiny_loot", Polish<1>, 1},
    {"random_shiny", Polish<1>, 1},
    {"golden_loot", Polish<2>, 2},
};

// The items that the potion can be used on: those of the hero, or of all for hero 0, in the slot, or in any for slot 0.
std::vector<Json*> ItemsToCraft(Account& account, const Visit& visit, const CraftOf& craft)
{
    // The pointers lead into the account's own loot list, so crafting changes the account
    // directly. They hold only while no item is added to or removed from the list. An item without
    // "gild" counts as not shining.
    const std::int64_t hero = visit.GetNumber("hero_id"), slot = visit.GetNumber("slot_id");
    std::vector<Json*> items;
    for (Json& item : ListAt(account.details, "loot"_sym))
        if ((hero == 0 || item["hero_id"_sym] == Json(hero)) && (slot == 0 || item["slot_id"_sym] == Json(slot))
            && item.Read("gild"_sym, 0) < craft.shineBelow)
            items.push_back(&item);
    return items;
}

// Takes all uses at once and returns a reference to what is left, inside the account. The bounds
// on `uses` matter beyond the stock: a negative number would add potions here.
Json& TakePotions(Account& account, const Json& potion, std::int64_t uses)
{
    Json* const held
        = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, potion.Read("id"_sym, std::int64_t(0)));
    if (!held || uses < 1 || uses > mostAtOnce || held->Read("inventory_amount"_sym, std::int64_t(0)) < uses)
        throw Denial("There are too few of these");
    Gain(At(*held, "inventory_amount"_sym), -uses);
    return At(*held, "inventory_amount"_sym);
}

}

Json UseServerBuff(Visit& visit)
{
    const Json& potion = visit.GetRecord("buff", "buff_id");
    const std::string effect = potion.Read("effect"_sym, std::string());
    // An effect is a word, perhaps followed by a comma and an amount: "level_up_loot,2" has its
    // comma at 13 and gives that word and 2. Without a comma the position becomes the length of
    // the text, and the second min keeps substr from starting beyond the end. An amount that can't
    // be read becomes 1.
    const std::size_t comma = std::min(effect.find(','), effect.size());
    const auto craft = std::ranges::find(crafts, std::string_view(effect).substr(0, comma), &CraftOf::effect);
    if (craft == std::end(crafts))
        throw Refusal("The server has nothing to do with this potion");
    const std::int64_t amount = base::ParseInteger(effect.substr(std::min(comma + 1, effect.size()))).value_or(1);
    const std::int64_t uses = visit.GetNumber("num_uses");
    Account& account = visit.Change();
    Json answer = Accept();
    answer.Set("buffs_remaining"_sym, TakePotions(account, potion, uses));
    Json::List& actions = ListAt(answer, "actions"_sym);
    for (std::int64_t use = 0; use < uses; ++use) {
        // Listed anew for each use, since polishing can put an item over the limit. With one plain
        // item and two uses of shiny_loot, the second use finds nothing and the call is denied.
        const std::vector<Json*> items = ItemsToCraft(account, visit, *craft);
        if (items.empty())
            throw Denial("There is nothing to work on");
        Json& item
            = *items[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(items.size())))];
        actions.push_back(craft->craft(item, amount));
    }
    return answer;
}

Json UseAllInstanceBuff(Visit& visit)
{
    const Json& potion = visit.GetRecord("buff", "buff_id");
    if (!IsForAllParties(potion))
        throw Refusal("This potion is for one party");
    const std::int64_t count = visit.GetNumber("count");
    Json answer = Accept();
    // The potions are taken before they are drunk, so the range that TakePotions demands also
    // holds for the count passed on to DrinkForAllParties.
    answer.Set("buffs_remaining"_sym, TakePotions(visit.Change(), potion, count));
    DrinkForAllParties(visit.world, visit.Change(), potion, count);
    return answer;
}

}
