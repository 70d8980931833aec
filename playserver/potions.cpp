/*
 * Handles two sorts of potion. Those for one party lie in that party's "buffs"; those for all
 * parties lie on the account under "potions_for_all", with an end time "until" and a length
 * "total". DrinkForAllParties writes the account's record, and PotionsIn lays it over the party's
 * list whenever that is read. The two functions that book uses lower the stock for the first sort
 * alone, since a potion for all parties is drunk by its own call.
 */
#include "playserver/potions.h"

#include "playserver/visit.h"

namespace playserver
{

namespace
{

// The time that a potion for all parties still works.
std::int64_t SecondsLeft(const World& world, const Json& drunk)
{
    // With "until" 1000 and "total" 300, a clock at 900 leaves 100 seconds. A clock set back to
    // 500 would leave 500, so the length caps it at 300.
    const std::int64_t left = NumberOf(drunk, "until"_sym) - world.clock.Now();
    return std::clamp<std::int64_t>(left, 0, NumberOf(drunk, "total"_sym)); // the clock may have been wrong
}

}

bool IsForAllParties(const Json& potion)
{
    return potion["properties"_sym].Read("all_instance_buff"_sym, false);
}

void DrinkForAllParties(const World& world, Account& account, const Json& potion, std::int64_t count)
{
    Json& drunk = At(At(account.details, "potions_for_all"_sym), potion.Read("id"_sym, std::string()));
    // The rest must be read before "total" and "until" change, as SecondsLeft uses both. With 600
    // seconds left of 3600, two more potions of 3600 make "total" 10800 and "until" 7800 seconds
    // from now.
    const std::int64_t more = NumberOf(potion, "duration"_sym) * count, left = SecondsLeft(world, drunk);
    drunk.Set("total"_sym, left > 0 ? NumberOf(drunk, "total"_sym) + more : more);
    drunk.Set("until"_sym, world.clock.Now() + left + more);
}

Json::List PotionsIn(const World& world, const Account& account, const Party& party)
{
    const Json& saved = party.details["buffs"_sym];
    // A copy, so the party's saved list stays as it is. Potions for all parties are dropped here,
    // because the account's times count for them and not the party's.
    Json::List potions = Items(saved);
    std::erase_if(potions,
        [&](const Json& one) { return IsForAllParties(world.definitions.Find("buff", NumberOf(one, "buff_id"_sym))); });
    for (const auto& [id, drunk] : Entries(account.details["potions_for_all"_sym])) {
        const std::int64_t left = SecondsLeft(world, drunk), number = Json(id.Text()).To<std::int64_t>(0);
        if (left <= 0)
            continue;
        // Looked up in the saved list, as the copy has lost this entry. What else the entry holds
        // is kept; the two times are replaced.
        const Json* const known = FindRecord(saved, "buff_id"_sym, number);
        Json& potion = potions.emplace_back(known ? *known : Json());
        potion.Set("buff_id"_sym, number);
        potion.Set("remaining_time"_sym, left);
        potion.Set("total_duration"_sym, drunk["total"_sym]);
    }
    return potions;
}

void EndPotions(const World& world, Party& party)
{
    // A potion without a definition stays, too.
    std::erase_if(ListAt(party.details, "buffs"_sym), [&world](const Json& one) {
        const Json& potion = world.definitions.Find("buff", NumberOf(one, "buff_id"_sym));
        return !potion.IsNothing() && !IsForAllParties(potion)
            && !potion["properties"_sym].Read("keep_on_reset"_sym, false);
    });
}

void TakePotionsOfParty(const World& world, const Json& uses, Account& account)
{
    for (const auto& [id, count] : Entries(uses)) {
        const std::int64_t number = Json(id.Text()).To<std::int64_t>(0);
        Json* const potion = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, number);
        // Takes no more than there is: with one in stock and a count of 2 it takes one, and a
        // negative count takes none.
        if (potion && !IsForAllParties(world.definitions.Find("buff", number)))
            Gain(At(*potion, "inventory_amount"_sym),
                -std::clamp<std::int64_t>(count.To<std::int64_t>(0), 0, NumberOf(*potion, "inventory_amount"_sym)));
    }
}

void TakePotionUses(const World& world, const Json& save, Account& account)
{
    Json& last = At(account.details, "last_buff_saved"_sym);
    // Fixed before the loop, so the order within one save doesn't matter: after 5, the uses 8 and
    // 7 are both booked and 8 is remembered.
    const auto known = last.To<std::int64_t>(0);
    for (const Json& use : Items(save["used_buffs"_sym])) {
        const std::int64_t number = NumberOf(use, "id"_sym), id = NumberOf(use, "buff_id"_sym);
        if (number <= known)
            continue;
        // The number moves on even for a use that takes nothing from the stock, so a later save
        // doesn't bring it up again.
        last = std::max(last.To<std::int64_t>(0), number);
        if (use.Read("booked"_sym, false)) // by TakePotionsOfParty
            continue;
        Json* const potion = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, id);
        if (potion && !IsForAllParties(world.definitions.Find("buff", id))
            && NumberOf(*potion, "inventory_amount"_sym) > 0)
            Gain(At(*potion, "inventory_amount"_sym), -1);
    }
}

}
