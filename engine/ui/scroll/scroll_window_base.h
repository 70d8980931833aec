#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

class RecyclingPane;
class ScrollBar;
class ScrollEntry;

struct ScrollWindowLook {
    std::int32_t maskLayer = 2;
    bool consoleHideBar = true; // consoles show a thumb only
    bool consoleShowWhenStill = false; // also while nothing moves
};

// Empty fields keep their value; a width or spacing is calculated.
struct ScrollBarRect {
    std::optional<std::int32_t> x;
    std::optional<std::int32_t> y;
    std::optional<std::int32_t> width;
    std::optional<std::int32_t> height;
    std::optional<std::int32_t> buttonSpacing;
    std::optional<std::int32_t> scrollerHeight; // until the next layout
};

// A pane behind a mask, with a scroll bar while it holds more than fits. ScrollWindow adds the data.
//
// The pointer scrolls what it presses inside the mask, whatever of its dialog lies on top. While it is there, so do the
// arrow keys, Page Up and Down, Home and End.
class ScrollWindowBase : public Drawable
{
public:
    std::int32_t ItemCount() const;
    void Clear();
    void Refresh(); // after sizes changed
    // With `includeScrollBarInWidth` the bar takes its room from the list.
    void Layout(std::int32_t width, std::int32_t height, std::int32_t numColumns = 1, Vector2 itemSpacing = {},
        bool includeScrollBarInWidth = true);
    void Init() { Layout(width, height); } // at the last size
    std::int32_t GetScrollWidth() const { return width; }

    float GetScrollPercent() const;
    void SetScrollPercent(float percent, bool instant);
    void ScrollPixelAmount(std::int32_t pixels, bool instant); // downwards
    void BringToMiddle(float distance); // what is so many pixels beyond the middle: a gamepad's selection
    bool GlidesToSelection = true; // BringToMiddle takes a moment
    bool ScrollByGamepad(Vector2 stick); // in each pass while it is held; not across its way; whether it moved
    // Pointer, wheel and stick scroll it; follows by itself whether the window is shown.
    bool Enabled() const { return enabled; }
    void SetEnabled(bool to);
    bool IgnoreDragsAndFlicks = false;

    // Before Layout.
    bool Horz() const;
    void SetHorz(bool to);
    Rect MaskExpand;

    void SetMaskLayer(std::int32_t layer);
    void ExpandMask(const Rect& by);
    void PlacePaneOnTop();
    // For a list inside another that scrolls: all entries are there, without mask and bar.
    void ShowWhole();
    // The room for the bar changes at the next layout.
    void AddScrollBar();
    void RemoveScrollBar();
    bool HasScrollBar() const;
    std::int32_t ScrollBarWidth() const; // 0 without one
    void SetScrollBarRect(const ScrollBarRect& rect);
    ScrollBar& GetScrollBar() const { return *scrollBar; }
    Drawable& Mask() const { return *mask; }

protected:
    ScrollWindowBase(RecyclingPane& pane, const ScrollWindowLook& look);
    void Center(const ScrollEntry& entry, bool instant);
    void HeaderRemoved(std::int32_t index);
    void ShowBarIfNeeded();
    void KeepPlace(); // after the list has changed

    // What a gamepad has selected inside a row. Rows come from a pool, so that part may stand elsewhere after a change;
    // the selection stays at its place.
    struct SelectedPart {
        IGamepadElementOwner* owner = nullptr; // none: nothing is selected
        std::size_t row = 0; // among those in view
        std::size_t part = 0;
    };
    static SelectedPart FindSelectedPart(std::span<Drawable* const> rows);
    static void Select(const SelectedPart& selected, std::span<Drawable* const> rows);

    Set<std::int32_t> headerIndices;

private:
    void PlaceScrollBar();
    void DrawMask(std::int32_t width, std::int32_t height);
    void Activated() { SetEnabled(true); }
    void Deactivated() { SetEnabled(false); }
    void GlobalMouseDown();
    void GlobalMouseFlick(Vector2 velocity);
    void WheelTurned(Drawable& node, float velocity);
    bool KeyPressed(platform::KeyCode key);

    Ref<RecyclingPane> pane;
    Ref<ScrollBar> scrollBar;
    Ref<Drawable> mask;
    std::int32_t width = 0;
    std::int32_t height = 0;
    Vector2 itemSpacing;
    ScrollBarRect barRect;
    bool consoleHideBar;
    bool enabled = false;
    bool isPressed = false; // by the last press
    HoverKeys keys;
};

}
