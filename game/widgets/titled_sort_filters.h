#pragma once

#include "base/log.h"
#include "engine/ui/lists/filter_display_item.h"
#include "game/defs/forward.h"
#include "game/names.h"

// Filters and sorts lists of heroes, or of what belongs to one, by what a FilterDisplayItem has chosen. Lists are
// changed in place and given back. `toHero` tells whose an entry is; HeroDefs don't need it.
namespace game::TitledSortFilters
{

const engine::FilterGroups& CommonHeroFilters();
const engine::SortKeys& CommonHeroSorts();

// Besides the common groups it knows "owned_status", "hero_origin" and "reset_currency". Values that begin with "all_"
// let everybody pass.
bool PassesFilter(const HeroDef& hero, Symbol group, Symbol value);
// Indices, the largest first: the highest ID, seat or item level, the last name.
std::vector<std::size_t> SortedHeroes(std::span<HeroDef* const> heroes, Symbol sort);

template <class U>
using ToHero = std::type_identity_t<Callback<HeroDef*(const U&)>>;

template <class U>
HeroDef* HeroOf(const U& item, const ToHero<U>& toHero)
{
    if (toHero)
        return toHero(item);
    if constexpr (std::is_convertible_v<const U&, HeroDef*>)
        return item;
    base::Log::Error("a list to be filtered has neither heroes nor a way to them");
    return nullptr;
}

template <class U>
std::vector<U>& DefaultSingleHeroDefFilterFunc(
    std::vector<U>& items, const ToHero<U>& toHero, Symbol group, Symbol value)
{
    std::erase_if(items, [&](const U& item) {
        const HeroDef* hero = HeroOf(item, toHero);
        return hero && !PassesFilter(*hero, group, value);
    });
    return items;
}

template <class U>
std::vector<U>& DefaultHeroDefFilterFunc(
    std::vector<U>& items, const ToHero<U>& toHero, const Dictionary<Symbol, Symbol>& selected)
{
    for (const auto& [group, value] : selected)
        DefaultSingleHeroDefFilterFunc(items, toHero, group, value);
    return items;
}

template <class U>
std::vector<U>& DefaultHeroDefSortFunc(std::vector<U>& items, const ToHero<U>& toHero, Symbol sort)
{
    std::vector<HeroDef*> heroes;
    for (const U& item : items)
        heroes.push_back(HeroOf(item, toHero));
    std::vector<U> sorted;
    for (const std::size_t index : SortedHeroes(heroes, sort))
        sorted.push_back(std::move(items[index]));
    return items = std::move(sorted);
}

// For lists of other things: filter(items, selectedFilters), sort(items, selectedSort), the largest first.
template <class U, class Filter, class Sort>
std::vector<U> FilterSortItems(
    std::vector<U> items, const engine::FilterDisplayItem& filters, const Filter& filter, const Sort& sort)
{
    filter(items, filters.SelectedFilters());
    if (!filters.SelectedSort().IsEmpty())
        sort(items, filters.SelectedSort());
    if (!filters.IsAscendingSort())
        std::ranges::reverse(items);
    return items;
}

template <class U>
std::vector<U> FilterSortFromFilterDisplayItem(
    std::vector<U> items, const engine::FilterDisplayItem& filters, const ToHero<U>& toHero = {})
{
    return FilterSortItems(
        std::move(items), filters,
        [&](std::vector<U>& all, const Dictionary<Symbol, Symbol>& selected) {
            DefaultHeroDefFilterFunc(all, toHero, selected);
        },
        [&](std::vector<U>& all, Symbol sort) { DefaultHeroDefSortFunc(all, toHero, sort); });
}

}
