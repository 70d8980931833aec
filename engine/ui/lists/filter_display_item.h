#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

using FilterGroups = Dictionary<Symbol, std::vector<Symbol>>;

using SortKeys = std::vector<Symbol>;

// Base of the four below. In a group the first value means all. Every key is also the key of its text. No type
// parameter.
class FilterDisplayItem : public Drawable
{
public:
    const Dictionary<Symbol, Symbol>& SelectedFilters() const; // of a SingleFilter under the empty key
    Symbol SelectedSort() const;
    bool IsAscendingSort() const;
    Symbol GetFilterStateByName(Symbol) const;
    void AddSort(Symbol);
    void RemoveSort(Symbol);
    void SetSorts(const SortKeys&);
    void AddFilters(const FilterGroups&);
    void RemoveFilter(Symbol);
    void SetFilters(const FilterGroups&); // rebuild it, back to the first sort
    void ResetFilterStates();
    void Refresh(); // both call onFilter(nullptr)
    TitledFilterSortItem& SortItem();
    virtual void Layout(std::int32_t width, std::int32_t height = 0) = 0; // panels and singles take 300
};

}
