#pragma once

#include "engine/ui/scroll/recycled_scroll_item.h"
#include "engine/ui/scroll/recycling_pane.h"

#include <ranges>

namespace engine
{

// A list of any length whose entries have nodes only while they are in view.
template <class TData, class TClip = Drawable>
class ScrollPaneVHRecycling : public RecyclingPane
{
public:
    using Item = RecycledScrollItem<TData, TClip>;

    void AddItem(const Ref<Item>& item) { Append(*item); }
    void RemoveItem(Item& item) { Take(item); }
    // In order, as pointers.
    auto Items() const
    {
        return scrollItems
            | std::views::transform([](const Ref<ScrollEntry>& entry) { return static_cast<Item*>(entry.Get()); });
    }
    Item* FindItem(const TData& data) const // the first of equal ones
    {
        for (Item* item : Items())
            if (item->Data() == data)
                return item;
        return nullptr;
    }
    // The scroll position of an entry's beginning, or of its end if it is longer than the view and `top` is false. For
    // an unknown entry the present position.
    float GetItemScrollPercent(const TData& data, bool top)
    {
        const Item* item = FindItem(data);
        return item ? PercentOf(*item, top) : ScrollPercent;
    }
};

}
