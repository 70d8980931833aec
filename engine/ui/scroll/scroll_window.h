#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/scroll/recycled_scroll_item.h"
#include "engine/ui/scroll/scroll_pane_vh_recycling.h"

namespace engine
{

class ScrollBar;

// ScrollWindow<TData, TClip = Drawable>. Construct, set both callbacks, Layout, add items. Data is compared with ==.
template <class TData, class TClip = Drawable>
class ScrollWindow : public Drawable
{
public:
    explicit ScrollWindow(std::int32_t maskLayer = 2);
    explicit ScrollWindow(const ScrollWindowLook&); // the graphics are always the usual ones
    Callback<Ref<TClip>(const TData&)> DisplayItemSource; // the node of an entry that comes into view
    Callback<void(TClip*)> DisplayItemReturn; // takes it back
    RecycledScrollItem<TData, TClip>& AddItem(TData, std::int32_t itemWidth = -1, std::int32_t itemHeight = -1);
    // Over the whole width.
    RecycledScrollItem<TData, TClip>& AddHeader(TData, std::int32_t itemWidth = -1, std::int32_t itemHeight = -1);
    // Replaces all.
    void SetItems(std::span<const TData>, std::int32_t itemWidth, std::int32_t itemHeight, bool checkVisible = true);
    void Clear();
    void RemoveItem(RecycledScrollItem<TData, TClip>&);
    void RemoveItemByValue(const TData&);
    std::int32_t ItemCount() const;
    void Refresh(); // after sizes changed
    void Layout(std::int32_t width, std::int32_t height, std::int32_t numColumns = 1, Vector2 itemSpacing = {},
        bool includeScrollBarInWidth = true);
    void Init(); // at the last size
    float GetScrollPercent() const;
    void SetScrollPercent(float, bool instant);
    void ScrollPixelAmount(std::int32_t, bool instant); // downwards
    void CenterItem(const TData&, bool instant); // to an index: ScrollPane()
    bool ScrollByGamepad(float velocity); // up is positive; whether it moved
    // Pointer, wheel and stick scroll it; follows by itself whether the window is shown.
    bool Enabled() const;
    void SetEnabled(bool to);
    bool IgnoreDragsAndFlicks = false;
    // Before Layout.
    bool Horz() const;
    void SetHorz(bool to);
    void SetMaskLayer(std::int32_t);
    Rect MaskExpand;
    void PlacePaneOnTop();
    void AddScrollBar();
    void RemoveScrollBar();
    bool HasScrollBar() const;
    std::int32_t ScrollBarWidth() const;
    void SetScrollBarRect(const ScrollBarRect&);
    ScrollPaneVHRecycling<TData, TClip>& ScrollPane();
    ScrollBar& GetScrollBar();
    Drawable& Mask() const;

protected:
    virtual Ref<TClip> GetItem(const TData&) const;
    virtual void ReturnItem(TClip*);
};

struct ScrollWindowLook {
    std::int32_t maskLayer = 2;
    bool dotsOnBar = false;
    bool consoleHideBar = true;
    bool consoleShowWhenStill = false;
};

struct ScrollBarRect {
    std::optional<std::int32_t> x;
    std::optional<std::int32_t> y;
    std::optional<std::int32_t> width;
    std::optional<std::int32_t> height;
    std::optional<std::int32_t> buttonSpacing;
    std::optional<std::int32_t> scrollerHeight;
};

}
