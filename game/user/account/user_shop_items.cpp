/*
 * Answers the shop's queries for items. GetItems copies a category's list, cuts it to the layout,
 * narrows it by tags and sorts it, then keeps the result under a key made of the whole query until
 * ReadShop clears the results. The sorts are a table of names and comparisons, which FindSort
 * searches for both HasSort and SortItems. Sorting by cost has rules of its own: it compares
 * currency by currency and puts purchased items last.
 */
#include "base/sort_key.h"
#include "base/text.h"
#include "game/defs/cost.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

namespace
{

// --- Sorting

Quad LeastPrice(const ShopItemDef& item, CostType type)
{
    // The optional tells "none found yet" from a real price of 0 during the search. Prices of 500
    // and 300 in this currency give 300; no price in it gives 0, so such an item sorts as the
    // cheapest.
    std::optional<Quad> least;
    for (const Ref<Cost>& price : item.Prices)
        if (price->Type == type && (!least || price->Amount < *least))
            least = price->Amount;
    return least.value_or(0);
}

// The price in this currency: the item's own, or else that of its package deal.
Quad PriceOf(const ShopItemDef& item, CostType type)
{
    const Quad price = LeastPrice(item, type);
    if (price != Quad(0) || item.UserItems.empty())
        return price;
    const Cost& deal = item.UserItems.front()->ActiveCost();
    return deal.Type == type ? deal.Amount : price;
}

// The first currency in which the two differ decides, and an item not sold in a currency counts as
// 0 there. If gems are compared first, an item for 5000 gold comes before one for 100 gems, as 0
// is less than 100.
bool IsCheaper(const ShopItemDef& a, const ShopItemDef& b)
{
    for (const CostType type : Cost::CostTypesByImportance())
        if (const Quad first = PriceOf(a, type), second = PriceOf(b, type); first != second)
            return first < second;
    return false;
}

// Only heroes have events.
std::int32_t TimeToEvent(const ShopItemDef& item)
{
    // Items without an event get the largest number, which puts them behind all dated ones in
    // ascending order.
    return item.HeroData.TimeToEvent ? item.HeroData.TimeToEvent->TimeRemaining()
                                     : std::numeric_limits<std::int32_t>::max();
}

// The comparison has to be strict, i.e. false for equal items, because the standard sort demands
// it. It is a plain function pointer, so a lambda in the table can't capture anything.
struct Sort {
    std::string_view name;
    bool (*isBefore)(const ShopItemDef& a, const ShopItemDef& b);
};

// Has a name because SortItems and HasSort treat this sort differently from the others.
constexpr std::string_view costSort = "cost";

// A new sort needs only an entry here. The release order is taken from TypeID, so 12 counts as
// older than 40.
constexpr Sort sorts[] = {
    {"cost_gem",
        [](const ShopItemDef& a, const ShopItemDef& b) {
            return LeastPrice(a, CostType::Gems) < LeastPrice(b, CostType::Gems);
        }},
    {"name", [](const ShopItemDef& a, const ShopItemDef& b) { return base::SortKey(a.Name) < base::SortKey(b.Name); }},
    {"next_event_date", [](const ShopItemDef& a, const ShopItemDef& b) { return TimeToEvent(a) < TimeToEvent(b); }},
    {"popularity",
        [](const ShopItemDef& a, const ShopItemDef& b) { return a.HeroData.Popularity < b.HeroData.Popularity; }},
    {"release_date", [](const ShopItemDef& a, const ShopItemDef& b) { return a.TypeID < b.TypeID; }},
    {costSort, IsCheaper},
};

const Sort* FindSort(std::string_view name)
{
    const auto found = std::ranges::find(sorts, name, &Sort::name);
    return found == std::end(sorts) ? nullptr : found;
}

void SortItems(std::vector<ShopItemDef*>& items, std::string_view name, bool ascending)
{
    // An unknown name leaves the items in the order they came in.
    const Sort* const sort = FindSort(name);
    if (!sort)
        return;
    // The stable sort keeps equal items in the order they had. Descending is the ascending result
    // turned round, which turns equal items round as well.
    std::ranges::stable_sort(
        items, [sort](const ShopItemDef* a, const ShopItemDef* b) { return sort->isBefore(*a, *b); });
    if (!ascending)
        std::ranges::reverse(items);
    // Done after the reversal, so purchased items end up last in both directions. Within each half
    // the order by cost stays.
    if (name == costSort)
        std::ranges::stable_partition(items, [](const ShopItemDef* item) { return !item->IsPurchased; });
}

// --- Filters

bool ShowsAll(std::string_view filter)
{
    return filter.starts_with("all_");
}

void Filter(std::vector<ShopItemDef*>& items, const std::string& filter, const ShopCategoryDef* category)
{
    if (ShowsAll(filter))
        return;
    const Symbol tag(filter);
    // A plain filter is itself the tag that an item must have. Several filters are applied one
    // after the other, so an item has to pass them all.
    if (!filter.starts_with("other_")) {
        std::erase_if(items, [tag](const ShopItemDef* item) { return !item->Tags.Contains(tag); });
        return;
    }
    if (!category)
        return;
    // Removes what the other filters of the same group would show. In a group of "all_x", "red",
    // "blue" and "other_x", the last one drops items tagged red or blue and keeps the rest.
    // "all_x" is skipped, since it stands for no tag.
    for (const std::vector<Symbol>& group : category->Filters) {
        if (std::ranges::find(group, tag) == group.end())
            continue;
        for (const Symbol sibling : group)
            if (sibling != tag && !ShowsAll(sibling.Text()))
                std::erase_if(items, [sibling](const ShopItemDef* item) { return item->Tags.Contains(sibling); });
        return;
    }
}

}

bool UserShopHandler::HasSort(std::string_view name) const
{
    return FindSort(name) && (name != costSort || Cost::NewCostSortEnabled());
}

std::vector<ShopItemDef*> UserShopHandler::GetItems(
    std::string_view category, std::span<const std::string> filters, std::string_view sort, bool ascending) const
{
    // Filters enter the key in the order given, and the sign before the sort tells the direction:
    // "chest\nred\n>name" is descending. Without a sort there is no such part, so the category's
    // own order gets an entry of its own.
    std::string query(category);
    for (const std::string& filter : filters)
        query += base::Concat("\n", filter);
    if (!sort.empty())
        query += base::Concat(ascending ? "\n<" : "\n>", sort);
    if (const Items* const found = foundItems.Find(query))
        return *found;

    Items wanted = itemsByCategory.Get(category);
    const ShopLayoutDef* const layout = layouts.Find(category);
    // Unless the layout repeats, it can't show more items than it has places: 8 items for 6 places
    // become the first 6. This happens before filtering, so filters never bring back an item that
    // was cut.
    if (layout && !layout->Repeat && wanted.size() > layout->Layout.size())
        wanted.resize(layout->Layout.size());
    const ShopCategoryDef* const def = OstvarsGameDataSet::Instance().GetShopCategoryByName(category);
    for (const std::string& filter : filters)
        Filter(wanted, filter, def);
    if (!sort.empty())
        SortItems(wanted, sort, ascending);
    else if (def)
        SortItems(wanted, def->DefaultSortName.Text(), def->DefaultSortAscend);
    // The caller gets a copy of the list, so changing it doesn't touch the kept result; the items
    // pointed to are shared.
    return foundItems[query] = wanted;
}

}
