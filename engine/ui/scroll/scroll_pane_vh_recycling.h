#pragma once

#include "engine/names.h"
#include "engine/ui/scroll/recycled_scroll_item.h"
#include "engine/ui/scroll/scroll_pane_base.h"

namespace engine
{

// ScrollPaneVHRecycling<TData, TClip = Drawable>. Percent is 0 at the start, 1 at the end. ScrollPaneBase has OnScroll,
// ScrollPercent, ScrollToPercent(float, bool instant), SetScrollPercent, SetScrollVelocity, GetScrollHeight,
// EnsureScrollPositionValid.
template <class TData, class TClip = Drawable>
class ScrollPaneVHRecycling : public ScrollPaneBase
{
public:
    void Init(std::int32_t visibleHeight, std::int32_t numColumns = 1, bool horizontal = false);
    void AddItem(Ref<RecycledScrollItem<TData, TClip>>);
    void RemoveItem(RecycledScrollItem<TData, TClip>&);
    void ClearPane(); // gives all nodes back
    // After the last AddItem or a change of sizes.
    void UpdateItemPositions(
        std::int32_t horzPadding, std::int32_t vertPadding, const Set<std::int32_t>* headers = nullptr);
    void UpdateVisible();
    std::span<const Ref<RecycledScrollItem<TData, TClip>>> Items() const;
    std::int32_t VisibleHeight() const;
    float CurrentScrollAmount() const;
    Vector2 ItemOffset;
    void ScrollUpOneItem();
    void ScrollDownOneItem();
    void ScrollToItemIndex(std::int32_t); // just until it shows
    void ScrollToIndex(std::int32_t, bool instant); // to the start
    void ScrollToRangeVisible(float from, float to);
    float GetItemScrollPercent(const TData&, bool top) const;
    void SetNeedsUpdate(bool);
    Event<void()> OnScrollFinished;
};

}
