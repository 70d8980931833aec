#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/scroll/scroll_pane_base.h"

namespace engine
{

// Two arrows, a track and a thumb that move a pane and follow it. Give it its pane first, then call Init.
class ScrollBar : public Drawable
{
public:
    ScrollBar();

    struct Look {
        std::string_view arrow = "ScrollButtonUp";
        std::string_view track = "ScrollBG";
        std::string_view scroller = "InventoryScroller";
        std::string_view iconOnScroller;
        bool scrollerOnly = false; // without track and arrows
        bool showWhenStill = true; // otherwise the thumb fades away
        float height = 450;
    };
    void SetScrollPane(ScrollPaneBase* pane);
    void Init(const Look& look);
    void Init() { Init(Look()); }
    // 0 is what suits the rest.
    void SetHeight(float height, float scrollBarWidth, float buttonYSpacing = 0, float scrollerHeight = 0);
    void SetHeight(float height) override { SetHeight(height, 0); }
    void SetScrollerOnly(bool scrollerOnly);
    void SetScrollerIcon(std::string_view name);
    void RemoveScrollBackground() { track->RemoveFromParent(); }
    void SetScrollWidthScale(float scale) { scrollWidthScale = scale; } // for the next SetHeight
    float ScrollerWidth() const { return scroller->Width(); }
    void SetScrollerMouseFlickEnabled(bool enabled);

    bool AllowScroll = true;
    bool StopDragging = false; // with the next frame
    bool MouseWheel(float velocity); // whether the pane moved
    void Flicked(Drawable& node, base::Vector2 velocity);

    void ScrollUp();
    void ScrollDown();
    void ScrollLeft();
    void ScrollRight();

    // From a press until the release: moves the thumb; or the list itself, which goes the other way.
    void BeginDragScroll();
    void BeginTouchScroll();
    void BeginDragScrollReverse();

private:
    void ScrollPaneScrolled();
    void Update();
    void EndDrag();
    void PlaceScroller(float y);
    void ShowScroller();
    void Fade(float to, float seconds);

    base::Ref<DrawableButton> upArrow;
    base::Ref<DrawableButton> downArrow;
    base::Ref<Drawable> track;
    base::Ref<Drawable> scroller;
    base::Ref<Drawable> scrollerIcon;
    base::Weak<ScrollPaneBase> pane;
    float minScrollPos = 0;
    float maxScrollPos = 400;
    float scrollWidthScale = 1;
    float measuredArrowHeight = 18;
    float arrowHeight = 18; // 0 without arrows
    float arrowWidth = 18;
    bool showWhenStill = true;
    bool showingScroller = true;
    bool scrollerMouseFlickEnabled = true;
    SimpleTween fadeTween;
    SimpleTimer fadeTimer;

    bool dragging = false;
    bool touchDragging = false;
    bool scrolledPassedEnds = false;
    float dragFactor = 1;
    float dragStart = 0;
    base::Vector2 dragStartMouse;
};

}
