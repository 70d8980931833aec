/*
 * Holds the filter groups and sort keys and makes pickers from them. Changes to these options go
 * through Rebuild, which makes the pickers anew and lays them out again; a player's choice comes
 * back through FilterChanged or SortChanged, which store the value before they call the owner.
 * Group pickers are borrowed from a shared pool, while the one sort picker stays with this object
 * and is just taken off and put back.
 */
#include "engine/ui/lists/filter_display_item.h"

#include "engine/foundation/object_pool.h"
#include "engine/ui/lists/titled_filter_sort_item.h"

namespace engine
{

using PickerPool = SharedPool<TitledFilterItem>;

FilterDisplayItem::FilterDisplayItem(const FilterGroups& groups, const SortKeys& sorts,
    Callback<void(TitledFilterItem*)> onFilter, Callback<void(TitledFilterSortItem*)> onSort)
    : pickers(New<Drawable>()),
      sortItem(New<TitledFilterSortItem>()),
      onFilterChanged(std::move(onFilter)),
      onSortChanged(std::move(onSort)),
      filterOptions(groups),
      sortOptions(sorts)
{
    addChild(pickers);
    pickers->IsGamepadTraversible = true;
    MakePickers();
}

bool FilterDisplayItem::IsAscendingSort() const
{
    // With nothing to sort by the answer is true. Otherwise it is the sort picker's direction,
    // which starts as false.
    return !HasSort() || sortItem->Selected();
}

// --- Filters and orders to choose from

void FilterDisplayItem::AddSort(Symbol sort)
{
    // A known key returns before Rebuild, so the player's choices survive.
    if (std::ranges::find(sortOptions, sort) != sortOptions.end())
        return;
    sortOptions.push_back(sort);
    Rebuild();
}

void FilterDisplayItem::RemoveSort(Symbol sort)
{
    std::erase(sortOptions, sort);
    Rebuild();
}

void FilterDisplayItem::SetSorts(const SortKeys& to)
{
    sortOptions = to;
    Rebuild();
}

void FilterDisplayItem::AddFilters(const FilterGroups& more)
{
    for (const auto& [group, values] : more)
        filterOptions[group] = values;
    Rebuild();
}

void FilterDisplayItem::RemoveFilter(Symbol group)
{
    filterOptions.Remove(group);
    Rebuild();
}

void FilterDisplayItem::SetFilters(const FilterGroups& to)
{
    filterOptions = to;
    Rebuild();
}

void FilterDisplayItem::Rebuild()
{
    MakePickers();
    // lastWidth is 0 until the first Layout; before that there is no width to lay out for.
    if (lastWidth > 0)
        Layout(lastWidth);
}

void FilterDisplayItem::MakePickers()
{
    // The exchange empties filterItems before the old pickers go back to the pool. They are
    // cleared first, so they return without key or title.
    for (const Ref<TitledFilterItem>& picker : std::exchange(filterItems, {})) {
        picker->RemoveFromParent();
        picker->Clear();
        PickerPool::Instance().ReturnObject(picker);
    }
    for (const auto& [group, values] : filterOptions) {
        const Ref<TitledFilterItem> picker = PickerPool::Instance().GetNextObject();
        picker->Init(values, group);
        // The index is taken before push_back, so it is the place this picker is about to get: 2
        // for the third group.
        picker->OnChanged = Bind(this, [this, index = filterItems.size()] { FilterChanged(*filterItems[index]); });
        pickers->addChild(picker);
        filterItems.push_back(picker);
    }
    SelectFirst();

    sortItem->RemoveFromParent();
    if (!HasSort())
        return;
    selectedSort = sortOptions.front();
    sortItem->Init(sortOptions, "sort"_sym);
    sortItem->OnChanged = Bind<&FilterDisplayItem::SortChanged>(this);
    pickers->addChild(sortItem);
}

// --- Selection

void FilterDisplayItem::SelectFirst()
{
    selectedFilters.Clear();
    for (const Ref<TitledFilterItem>& picker : filterItems) {
        // The reset doesn't call OnChanged, so the value has to be stored here.
        picker->ResetToInitialState();
        selectedFilters.Add(picker->Key, picker->Value());
    }
}

void FilterDisplayItem::ResetFilterStates()
{
    SelectFirst();
    Refresh();
}

void FilterDisplayItem::ResetSort()
{
    if (!HasSort())
        return;
    sortItem->ResetToInitialState();
    // Unlike Rebuild, a reset also turns the direction back.
    sortItem->SetSelected(false);
    selectedSort = sortOptions.front();
    onSortChanged(nullptr);
}

void FilterDisplayItem::FilterChanged(TitledFilterItem& item)
{
    selectedFilters[item.Key] = item.Value();
    onFilterChanged(&item);
}

void FilterDisplayItem::SortChanged()
{
    selectedSort = sortItem->Value();
    onSortChanged(sortItem);
}

}
