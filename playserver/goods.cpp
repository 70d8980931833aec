/*
 * Books gifts and prices on an account. A record is first read into a kind, an id and an amount,
 * by whichever known key it holds; the kind then picks the counter that is raised or lowered.
 * Giving and paying share that reading, so both understand the same keys. They part where no key
 * is known: a gift is then tried as something that is had once, while a price is refused.
 */
#include "playserver/goods.h"

#include "base/log.h"
#include "base/text.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// What a record speaks of.
enum class Kind : std::uint8_t { Unknown, Gems, Chests, Potions, PatronCurrency, LegendaryPoints };

struct Good {
    Kind kind = Kind::Unknown;
    std::int64_t id = 0;
    double count = 1;
};

struct Name {
    base::Symbol key; // holds the id, or the amount where there is but one such thing
    Kind kind;
    base::Symbol idKey = {}; // where the key holds an amount of one of many
};

Good Read(const Json& record)
{
    // The first row whose key the record has decides, so the order counts for a record with
    // several of them. {"patron_currency": 20, "patron_id": 1} becomes PatronCurrency, id 1, count
    // 20.
    static const std::vector<Name> names = {
        {"award_gems"_sym, Kind::Gems},
        {"soft_currency"_sym, Kind::Gems},
        {"patron_currency"_sym, Kind::PatronCurrency, "patron_id"_sym},
        {"add_legendary_currency"_sym, Kind::LegendaryPoints},
        {"trials_currency"_sym, Kind::LegendaryPoints},
        {"chest_type_id"_sym, Kind::Chests},
        {"add_inventory_buff_id"_sym, Kind::Potions},
        {"buff_id"_sym, Kind::Potions},
    };
    const auto name = std::ranges::find_if(names, [&](const Name& one) { return record.Has(one.key); });
    if (name == names.end())
        return {};
    // Here the key's value is the id, and the amount stands under "count", or is 1 without it.
    if (name->kind == Kind::Chests || name->kind == Kind::Potions)
        return {name->kind, record.Read(name->key, std::int64_t(0)), record.Read("count"_sym, 1.0)};
    return {
        name->kind, name->idKey.IsEmpty() ? 0 : record.Read(name->idKey, std::int64_t(0)), record.Read(name->key, 0.0)};
}

// Gives a reference into the account, for the caller to change. A potion that isn't listed yet
// gets a record with 0 first, so there is a number to change.
Json& PotionCount(Account& account, std::int64_t id)
{
    Json* held = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, id);
    if (!held) {
        held = &ListAt(account.details, "buffs"_sym).emplace_back();
        held->Set("buff_id"_sym, id);
        held->Set("inventory_amount"_sym, 0);
    }
    return At(*held, "inventory_amount"_sym);
}

void Add(Json& amount, double more)
{
    const double sum = amount.To(0.0) + more;
    // Whole sums are stored as integers, so 2 and 3.0 make 5. Below 1e15 a double holds them
    // exactly and the cast can't overflow; larger or fractional ones stay doubles.
    if (sum == std::floor(sum) && std::abs(sum) < 1e15)
        amount = static_cast<std::int64_t>(sum);
    else
        amount = sum;
}

void Own(Json::List& owned, const Json& id)
{
    if (std::ranges::find(owned, id) == owned.end())
        owned.push_back(id);
}

// What one has once.
bool GiveOnce(const World& world, Account& account, const Json& gift)
{
    // True says that a key was known, not that something changed: a hero without a record in the
    // account is passed over.
    Json& details = account.details;
    if (gift.Has("hero_id"_sym)) {
        if (Json* const hero = FindRecord(At(details, "heroes"_sym), "hero_id"_sym, gift.Read("hero_id"_sym, 0)))
            hero->Set("owned"_sym, 1);
    } else if (gift.Has("hero_skin_id"_sym))
        Own(ListAt(details, "unlocked_hero_skins"_sym), gift["hero_skin_id"_sym]);
    else if (gift.Has("feat_id"_sym)) {
        // The gift names just the feat. Its definition tells the hero, whose record lists the
        // feat.
        const Json& feat = world.definitions.Find("hero_feat", gift.Read("feat_id"_sym, std::int64_t(0)));
        if (Json* const hero
            = FindRecord(At(details, "heroes"_sym), "hero_id"_sym, feat.Read("hero_id"_sym, std::int64_t(0))))
            Own(ListAt(*hero, "unlocked_feats"_sym), feat["id"_sym]);
    } else
        return false;
    return true;
}

}

void Give(const World& world, Account& account, const Json& gift)
{
    const Good good = Read(gift);
    switch (good.kind) {
    case Kind::Gems:
        Add(At(account.details, "red_rubies"_sym), good.count);
        break;
    case Kind::Chests:
        Add(ChestCount(account, good.id), good.count);
        break;
    case Kind::Potions:
        Add(PotionCount(account, good.id), good.count);
        break;
    case Kind::PatronCurrency:
        AddToPatron(account, good.id, Purse::Currency, good.count);
        break;
    case Kind::LegendaryPoints:
        Add(At(At(account.details, "stats"_sym), "multiplayer_points"_sym), good.count);
        break;
    case Kind::Unknown:
        // What nobody knows is logged and not thrown, so a caller with several gifts goes on to
        // the next.
        if (!GiveOnce(world, account, gift) && !gift.Has("add_gold_amount"_sym))
            base::Log::Warning(base::Concat("this server can't give ", gift.Write()));
    }
}

void Pay(Account& account, const Json& price)
{
    const Good good = Read(price);
    switch (good.kind) {
    case Kind::Gems:
        Spend(At(account.details, "red_rubies"_sym), good.count);
        // Comes after the spending, so that a refusal thrown there leaves the total as it was.
        Add(At(account.details, "red_rubies_spent"_sym), good.count);
        break;
    case Kind::Chests:
        Spend(ChestCount(account, good.id), good.count);
        break;
    case Kind::Potions:
        Spend(PotionCount(account, good.id), good.count);
        break;
    case Kind::PatronCurrency:
        SpendFromPatron(account, good.id, Purse::Currency, good.count);
        break;
    case Kind::LegendaryPoints:
        Spend(At(At(account.details, "stats"_sym), "multiplayer_points"_sym), good.count);
        break;
    case Kind::Unknown:
        throw Refusal(base::Concat("Nobody can pay ", price.Write()));
    }
}

// Reads the counts as they are now, so call it after Give. Two gifts of the same chest type make
// two actions with the same final count.
Json::List ChestCounts(Account& account, const Json::List& gifts)
{
    Json::List actions;
    for (const Json& gift : gifts) {
        const Good good = Read(gift);
        if (good.kind != Kind::Chests)
            continue;
        Json& action = actions.emplace_back();
        action.Set("action"_sym, "update_chest_count");
        action.Set("chest_type_id"_sym, good.id);
        action.Set("count"_sym, ChestCount(account, good.id));
    }
    return actions;
}

}
