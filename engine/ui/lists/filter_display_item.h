#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// The values of each group, in the order shown. The first one means all.
using FilterGroups = Dictionary<Symbol, std::vector<Symbol>>;

using SortKeys = std::vector<Symbol>;

// Chooses what a list shows, and how it is sorted. Every key is also the key of its text.
//
// Changes of the groups or sorts begin anew with the first values; the direction stays.
class FilterDisplayItem : public Drawable
{
public:
    const Dictionary<Symbol, Symbol>& SelectedFilters() const { return selectedFilters; } // the value of each group
    Symbol SelectedSort() const { return selectedSort; }
    bool IsAscendingSort() const;
    Symbol GetFilterStateByName(Symbol group) const { return selectedFilters.Get(group); }
    void AddSort(Symbol sort);
    void RemoveSort(Symbol sort);
    void SetSorts(const SortKeys& to);
    void AddFilters(const FilterGroups& more); // known groups get other values
    void RemoveFilter(Symbol group);
    void SetFilters(const FilterGroups& to);
    void ResetFilterStates();
    void Refresh() { onFilterChanged(nullptr); }
    TitledFilterSortItem& SortItem() const { return *sortItem; }
    virtual void Layout(std::int32_t width, std::int32_t height = 0) = 0; // panels and singles take 300

protected:
    // Both are told the picker that was changed, or nothing if several were.
    FilterDisplayItem(const FilterGroups& groups, const SortKeys& sorts, Callback<void(TitledFilterItem*)> onFilter,
        Callback<void(TitledFilterSortItem*)> onSort);
    bool HasSort() const { return !sortOptions.empty(); }
    void ResetSort();

    Ref<Drawable> pickers; // the parent of filterItems and sortItem
    std::vector<Ref<TitledFilterItem>> filterItems; // one for each group
    Ref<TitledFilterSortItem> sortItem; // shown if there is anything to sort by
    Callback<void(TitledFilterItem*)> onFilterChanged;
    Callback<void(TitledFilterSortItem*)> onSortChanged;
    std::int32_t lastWidth = 0; // of the last layout

private:
    void MakePickers();
    void Rebuild();
    void SelectFirst();
    void FilterChanged(TitledFilterItem& item);
    void SortChanged();

    FilterGroups filterOptions;
    SortKeys sortOptions;
    Dictionary<Symbol, Symbol> selectedFilters;
    Symbol selectedSort;
};

}
