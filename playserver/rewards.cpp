#include "playserver/rewards.h"

#include "base/number.h"
#include "base/random.h"

namespace playserver
{

namespace
{

constexpr double secondsOfGold = 900;
constexpr std::int64_t levelsOfDuplicate[] = {0, 1, 2, 4, 8}; // by rarity

std::int64_t NumberOf(const Json& record, base::Symbol key)
{
    return record.Read(key, std::int64_t(0));
}

template <class Item>
const Item* Draw(const std::vector<Item>& items)
{
    return items.empty()
        ? nullptr
        : &items[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(items.size())))];
}

// Each rarity is three times as rare as the one before.
std::int64_t DrawRarity(const Json& details)
{
    const std::int64_t most = details.Read("max_rarity"_sym, std::int64_t(4));
    std::int64_t rarity = std::max<std::int64_t>(1, NumberOf(details, "min_rarity"_sym));
    while (rarity < most && base::SharedRandom().Next(0, 3) == 0)
        ++rarity;
    return rarity;
}

// An item for one of the account's heroes; nothing where there is none.
const Json* DrawItem(const World& world, const Account& account, const Json& details, const Json& reward)
{
    const Json::List& only = Items(reward["for_ostvars"_sym]);
    const std::int64_t rarity = DrawRarity(details);
    std::vector<const Json*> items;
    for (const Json& item : Items(world.definitions.Records("loot"))) {
        const Json& hero = item["hero_id"_sym];
        const Json* const owner = FindRecord(account.details["heroes"_sym], "hero_id"_sym, hero.To<std::int64_t>(0));
        if (NumberOf(item, "rarity"_sym) == rarity && owner && owner->Read("owned"_sym, false)
            && (only.empty() || std::find(only.begin(), only.end(), hero) != only.end()))
            items.push_back(&item);
    }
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

std::int64_t WornItem(const World& world, const Json& worn)
{
    for (const Json& item : Items(world.definitions.Records("loot")))
        if (worn["hero_id"_sym] == item["hero_id"_sym] && worn["slot_id"_sym] == item["slot_id"_sym]
            && worn["rarity"_sym] == item["rarity"_sym])
            return NumberOf(item, "id"_sym);
    return 0;
}

// A better item is put on and keeps the levels of the old one; another makes the worn one stronger.
Json BookItem(const World& world, Account& account, const Json& item)
{
    const std::int64_t rarity = NumberOf(item, "rarity"_sym);
    Json* worn = WornAt(account, item);
    Json reward;
    if (!worn || NumberOf(*worn, "rarity"_sym) < rarity) {
        reward.Set("add_item_id"_sym, item["id"_sym]);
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
        const std::int64_t levels = levelsOfDuplicate[std::clamp<std::int64_t>(rarity, 0, 4)];
        reward.Set("disenchant_item_id"_sym, item["id"_sym]);
        reward.Set("disenchant_amount"_sym, levels);
        worn->Set("enchant"_sym, NumberOf(*worn, "enchant"_sym) + levels);
    }
    Json& found = At(At(*worn, "found"_sym), std::to_string(rarity));
    found = found.To<std::int64_t>(0) + 1;
    return reward;
}

Json BookPotion(Account& account, std::int64_t id)
{
    Json* held = FindRecord(At(account.details, "buffs"_sym), "buff_id"_sym, id);
    if (!held) {
        held = &ListAt(account.details, "buffs"_sym).emplace_back();
        held->Set("buff_id"_sym, id);
    }
    held->Set("inventory_amount"_sym, NumberOf(*held, "inventory_amount"_sym) + 1);
    Json reward;
    reward.Set("add_inventory_buff_id"_sym, id);
    return reward;
}

Json Gold(double goldPerSecond)
{
    Json reward;
    reward.Set("add_gold_amount"_sym, base::GeneralText(std::max(10.0, std::floor(goldPerSecond * secondsOfGold))));
    return reward;
}

}

double GemPrice(const Json& cost)
{
    if (!cost.Has("soft_currency"_sym))
        throw Denial("This isn't sold for gems");
    return cost.Read("soft_currency"_sym, 0.0);
}

Json& ChestCount(Account& account, std::int64_t type)
{
    return At(At(account.details, "chests"_sym), std::to_string(type));
}

Json::List OpenChest(const World& world, Account& account, const Json& chestType, double goldPerSecond)
{
    const Json& details = chestType["details"_sym];
    const Json::List& rewards = Items(details["rewards"_sym]);
    Json::List loot;
    for (std::int64_t card = std::clamp<std::int64_t>(NumberOf(details, "num_items"_sym), 1, 20); card > 0; --card) {
        const Json* const drawn = Draw(rewards);
        const Json reward = drawn ? *drawn : Json();
        const std::string kind = reward["reward"_sym].To<std::string>("item");
        const Json* const item = kind == "item" ? DrawItem(world, account, details, reward) : nullptr;
        const Json* const potion = kind == "buff" ? Draw(Items(reward["buff_ids"_sym])) : nullptr;
        if (item)
            loot.push_back(BookItem(world, account, *item));
        else if (potion)
            loot.push_back(BookPotion(account, potion->To<std::int64_t>(0)));
        else
            loot.push_back(Gold(goldPerSecond));
    }
    return loot;
}

}
