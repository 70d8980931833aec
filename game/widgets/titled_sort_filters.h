#pragma once

#include "engine/ui/lists/filter_display_item.h"
#include "game/names.h"

namespace game
{

// Free functions; lists are changed in place and given back.
namespace TitledSortFilters
{

// FilterSortFromFilterDisplayItem<U>(vector<U> items, const FilterDisplayItem&, Callback<HeroDef(const U&)> toHero =
// {}) vector<U>: by the two below.

const engine::FilterGroups& CommonHeroFilters();
const engine::SortKeys& CommonHeroSorts();

// DefaultHeroDefFilterFunc<U>(vector<U>& items, Callback<HeroDef(const U&)> toHero, const Dictionary<Symbol, Symbol>&
// selected) vector<U>&.

// DefaultSingleHeroDefFilterFunc<U>(vector<U>& items, Callback<HeroDef(const U&)> toHero, Symbol key, Symbol value)
// vector<U>&.

// DefaultHeroDefSortFunc<U>(vector<U>& items, Callback<HeroDef(const U&)> toHero, Symbol sort) vector<U>&.

}

}
