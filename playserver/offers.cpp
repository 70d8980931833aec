/*
 * Decides by the world's clock and an account's completed adventures which deals, sales and
 * promotions are on, and applies them to packs and answers. IsOn is the common test; Current uses
 * it to gather sales and promotions. A taken deal is stored with the number of its round, so it
 * can be had again in the next round with no cleaning up. TakeDeal tests nothing itself: whether
 * the deal is on and still free has to be asked before.
 */
#include "playserver/offers.h"

#include "base/date.h"
#include "playserver/rounds.h"

namespace playserver
{

namespace
{

// An offer waits until the account has completed an adventure, or as many as it says.
bool IsOn(const World& world, const Account& account, const Json& offer)
{
    const std::int64_t now = world.clock.Now();
    return std::ssize(account.completed) >= offer.Read("adventures_before"_sym, std::int64_t(1))
        && FindRound(offer["when"_sym], now).IsOn(now);
}

// The pointers lead into the world's own records, so they hold only as long as that table stays
// unchanged.
std::vector<const Json*> Current(const World& world, const Account& account, std::string_view table)
{
    std::vector<const Json*> current;
    for (const Json& offer : Items(world.hidden.Records(table)))
        if (IsOn(world, account, offer))
            current.push_back(&offer);
    return current;
}

std::int64_t EndOf(const World& world, const Json& offer)
{
    return FindRound(offer["when"_sym], world.clock.Now()).end;
}

}

const Json& DealOf(const World& world, const Json& pack)
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Json none;
    const Json* const deal
        = FindRecord(world.hidden.Records("daily_deal"), "premium_item_id"_sym, NumberOf(pack, "id"_sym));
    return deal ? *deal : none;
}

bool IsDealOn(const World& world, const Account& account, const Json& deal)
{
    return IsOn(world, account, deal);
}

// A deal taken in round 7 has 7 stored; in round 8 the numbers differ and it is free again. An
// account that never took it has no number there to match.
bool IsDealTaken(const World& world, const Account& account, const Json& deal)
{
    return account.details["deals_taken"_sym][base::Symbol(deal.Read("id"_sym, std::string()))]
        == Json(FindRound(deal["when"_sym], world.clock.Now()).number);
}

void TakeDeal(const World& world, Account& account, const Json& deal)
{
    // Overwrites the number of an earlier round, so there is one entry for each deal however often
    // it is taken.
    At(At(account.details, "deals_taken"_sym), deal.Read("id"_sym, std::string()))
        = FindRound(deal["when"_sym], world.clock.Now()).number;
}

Json::List ContentsOf(const World& world, const Account& account, const Json& pack)
{
    const base::Symbol id(pack.Read("id"_sym, std::string()));
    // Chests that all current sales together add to this pack; each sale lists them under the
    // pack's id.
    std::int64_t more = 0;
    for (const Json* const sale : Current(world, account, "sale"))
        more += NumberOf((*sale)["properties"_sym]["bonus_chests"_sym], id);
    Json::List contents = Items(pack["effects"_sym]);
    // Kept apart until the loop is done, since adding to contents inside it could move the gifts
    // that the loop walks over.
    Json::List promoted;
    for (Json& gift : contents)
        if (const std::int64_t type = NumberOf(gift, "chest_type_id"_sym); type > 0) {
            // The exchange leaves 0 behind, so the first chest gift alone gets the extra chests:
            // gifts of 1 and 5 chests with 2 more become 3 and 5. The raised count also decides
            // how many promoted items follow.
            const std::int64_t count = gift.Read("count"_sym, std::int64_t(1)) + std::exchange(more, 0);
            gift.Set("count"_sym, count);
            std::ranges::move(PromotedWith(world, account, type, count), std::back_inserter(promoted));
        }
    std::ranges::move(promoted, std::back_inserter(contents));
    return contents;
}

Json::List PromotedWith(const World& world, const Account& account, std::int64_t chestType, std::int64_t count)
{
    constexpr std::int64_t goldChest = 2;
    Json::List promoted;
    if (chestType != goldChest)
        return promoted;
    // Each promotion gives one entry per chest: 3 gold chests under two promotions make 6 entries.
    // The count must not be negative, because it becomes an unsigned size.
    for (const Json* const promotion : Current(world, account, "promotion"))
        promoted.insert(promoted.end(), static_cast<std::size_t>(count),
            Json::Dictionary{{"add_item_id"_sym, (*promotion)["properties"_sym]["shop"_sym]["loot_id"_sym]}});
    return promoted;
}

void TellDeal(const World& world, const Account& account, const Json& deal, Json& pack)
{
    if (IsDealTaken(world, account, deal)) {
        pack.Set("bonus_status"_sym, 2); // bought, without a bonus
        pack.Set("seconds_remaining"_sym, 0); // ends the countdown that the game has shown so far
        return;
    }
    // The look goes in first, so the keys set below win over entries of the same name in it.
    for (const auto& [key, value] : Entries(deal["look"_sym]))
        pack.Set(key.Text(), value);
    pack.Set("daily_deal"_sym, true);
    pack.Set("discount_id"_sym, deal["id"_sym]);
    pack.Set("seconds_remaining"_sym, EndOf(world, deal) - world.clock.Now());
}

// Each told record is a copy with a few keys added, so the world's tables stay as they are. A sale
// tells the seconds that are left, a promotion the date of its end. Both lists are set even when
// nothing is on.
void TellSales(const World& world, const Account& account, Json& answer)
{
    Json::List sales, promotions;
    for (const Json* const sale : Current(world, account, "sale")) {
        Json& told = sales.emplace_back(*sale);
        told.Set("sale_id"_sym, (*sale)["id"_sym]);
        told.Set("time_left"_sym, EndOf(world, *sale) - world.clock.Now());
    }
    for (const Json* const promotion : Current(world, account, "promotion")) {
        Json& told = promotions.emplace_back(*promotion);
        told.Set("promotion_id"_sym, (*promotion)["id"_sym]);
        told.Set("end_date"_sym, base::Date::FromSeconds(EndOf(world, *promotion)).Format("yyyy-MM-dd HH:mm:ss"));
    }
    answer.Set("current_sales"_sym, std::move(sales));
    answer.Set("promotions"_sym, std::move(promotions));
}

}
