/*
 * Takes prices out of an account, adds up amounts of gold, and tells the client what the account
 * holds after gifts. A price passes through a table whose rows each recognize one key and spend
 * from the matching place in the account. For gifts the way is the reverse: the account must
 * already hold them, since the actions for the client are read from its current state and not
 * reckoned from the gifts. The result goes into the accepting answer together with the gifts
 * themselves.
 */
#include "playserver/amounts.h"

#include "base/number.h"
#include "base/text.h"
#include "playserver/events.h"
#include "playserver/history.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// Returns the stored amount itself, so that spending from it changes the account. An account
// without a record for this potion gets a Denial, not a zero.
Json& Potions(Account& account, std::int64_t id)
{
    Json* const held = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, id);
    if (!held)
        throw Denial("You have none of these potions");
    return At(*held, "inventory_amount"_sym);
}

// One way to pay: a price that has `key` is handed to `take`.
struct Kind {
    base::Symbol key; // says what is paid
    void (*take)(const World&, Account&, const Json& price, double amount); // `amount` stands under the key
};

// The order matters: a price with several of these keys is paid only by the first row that
// matches.
const std::vector<Kind>& Kinds()
{
    static const std::vector<Kind> kinds = {
        {"soft_currency"_sym,
            [](const World& world, Account& account, const Json&, double amount) {
                // Copied before the spending, because NoteGems needs the gems from before it.
                const Json before = account.details["red_rubies"_sym];
                SpendGems(account, amount);
                NoteGems(world, account, before);
            }},
        {"event_currency"_sym,
            [](const World& world, Account& account, const Json& price, double amount) {
                Spend(EventTokens(world, account, NumberOf(price, "event_id"_sym)), amount);
            }},
        {"patron_currency"_sym,
            [](const World&, Account& account, const Json& price, double amount) {
                SpendFromPatron(account, NumberOf(price, "patron_id"_sym), Purse::Currency, amount);
            }},
        {"trials_currency"_sym,
            [](const World&, Account& account, const Json&, double amount) {
                Spend(At(At(account.details, "stats"_sym), "multiplayer_points"_sym), amount);
            }},
        {"time_gate_key_fragments"_sym,
            [](const World&, Account& account, const Json&, double amount) {
                Spend(At(At(account.details, "time_gates"_sym), "time_gate_key_pieces"_sym), amount);
            }},
        {"chest_type_id"_sym,
            [](const World&, Account& account, const Json& price, double id) {
                // Here the value under the key is the chest's id, and the number to take stands
                // apart: {"chest_type_id": 2, "count": 3} takes three chests of type 2. Without a
                // count it takes one.
                Spend(ChestCount(account, static_cast<std::int64_t>(id)), price.Read("count"_sym, 1.0));
            }},
        {"buff_id"_sym,
            [](const World&, Account& account, const Json& price, double id) {
                Spend(Potions(account, static_cast<std::int64_t>(id)), price.Read("count"_sym, 1.0));
            }},
    };
    return kinds;
}

// Also names the last uses that the amount lacks already. A client that got no answer to their save doesn't know that.
Json PotionsLeft(Account& account, std::int64_t potion)
{
    // Only parties that have a numbered last report contribute.
    Json::List reports;
    for (const Party& party : account.parties)
        if (party.lastReport.Has("number"_sym))
            reports.push_back(party.lastReport["number"_sym]);
    return Json::Dictionary{{"action"_sym, "set_buff_amount"}, {"buff_id"_sym, Json(potion)},
        {"amount"_sym, Json(Potions(account, potion))},
        {"last_buff_saved"_sym, Json(NumberOf(account.details, "last_buff_saved"_sym))},
        {"last_run_numbers"_sym, Json(std::move(reports))}};
}

}

// Works on digits and exponents apart, so that sums beyond a double's range stay exact enough:
// 1.5e400 and 5e399 become 1.5 + 0.5 at the exponent 400, thus 2e400. Text that can't be read as a
// number counts as 0.
std::string SumOfGold(const Json& one, const Json& other)
{
    const auto parts = [](const Json& gold) {
        const std::string text = base::ToLower(gold.To<std::string>("0"));
        const std::size_t e = text.find('e');
        return std::pair(base::ParseReal(text.substr(0, e)).value_or(0),
            e == std::string::npos ? 0 : base::ParseReal(text.substr(e + 1)).value_or(0));
    };
    const auto [digits, tens] = parts(one);
    const auto [more, moreTens] = parts(other);
    // The larger exponent is the common scale, so the powers of ten shrink the smaller amount
    // instead of overflowing. One that is hundreds of digits smaller simply vanishes.
    const double most = std::max(digits == 0 ? 0 : tens, more == 0 ? 0 : moreTens);
    const std::string sum
        = base::GeneralText(digits * std::pow(10, tens - most) + more * std::pow(10, moreTens - most));
    return most == 0 ? sum : base::Concat(sum, "e", most);
}

// Throws a Refusal when the price has none of the known keys, which includes an empty price.
void Pay(const World& world, Account& account, const Json& price)
{
    const auto kind = std::ranges::find_if(Kinds(), [&](const Kind& one) { return price.Has(one.key); });
    if (kind == Kinds().end())
        throw Refusal(base::Concat("Nobody can pay ", price.Write()));
    kind->take(world, account, price, price.Read(kind->key, 0.0));
}

// Each gift yields the actions of the first branch that fits it, or none. Chests, passes, skins
// and tiles are told whatever `added` is; potions, gems and trials points only for Added::Nothing.
Json::List AmountsAfter(Account& account, const Json::List& gifts, Added added)
{
    Json::List actions;
    // The reference points into the list, so fill the action before adding another, which may move
    // it.
    const auto tell = [&](const char* name) -> Json& {
        Json& action = actions.emplace_back();
        action.Set("action"_sym, name);
        return action;
    };
    for (const Json& gift : gifts) {
        const std::int64_t chest = NumberOf(gift, "chest_type_id"_sym);
        const std::int64_t potion = NumberOf(gift, "add_inventory_buff_id"_sym);
        if (chest > 0) {
            Json& action = tell("update_chest_count");
            action.Set("chest_type_id"_sym, chest);
            action.Set("count"_sym, ChestCount(account, chest));
        } else if (gift.Has("unlock_season_pass"_sym)) {
            tell("enable_season_pass").Set("season_id"_sym, gift["unlock_season_pass"_sym]);
        } else if (gift.Has("unlock_click_skin"_sym)) {
            tell("unlock_click_skin").Set("click_skin_id"_sym, gift["unlock_click_skin"_sym]);
        } else if (gift.Has("unlock_tikkor_core"_sym)) { // the client has the core, but not the pieces in it
            // Tells the counts of all the account's tiles, not just those that this core brought.
            for (const Json& piece : Items(account.details["tiles"_sym])) {
                Json& action = tell("update_tile_count");
                action.Set("tile_id"_sym, piece["tile_id"_sym]);
                action.Set("count"_sym, piece["count"_sym]);
            }
        } else if (added == Added::Nothing && potion > 0) {
            // The potion must be booked by now, or looking up its amount throws.
            actions.push_back(PotionsLeft(account, potion));
        } else if (added == Added::Nothing && gift.Has("award_gems"_sym)) {
            tell("set_gems").Set("gems"_sym, account.details["red_rubies"_sym]);
        } else if (added == Added::Nothing && gift.Has("add_legendary_currency"_sym)) {
            Json& action = tell("update_stat");
            action.Set("stat"_sym, "multiplayer_points");
            action.Set("value"_sym, account.details["stats"_sym]["multiplayer_points"_sym]);
        }
    }
    return actions;
}

Json AcceptWith(Account& account, Json::List gifts)
{
    Json answer = Accept();
    // Must come before the gifts are moved into the answer.
    answer.Set("actions"_sym, AmountsAfter(account, gifts, Added::AllButChests));
    answer.Set("loot_details"_sym, std::move(gifts));
    return answer;
}

}
