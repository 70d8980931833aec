#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/scroll/scroll_pane_base.h"

namespace engine
{

// A scroll bar with two arrows, a track and a thumb. Set its pane before calling Init.
class ScrollBar : public Drawable
{
public:
    ScrollBar();

    struct Look {
        std::string_view arrow = "ScrollButtonUp";
        std::string_view track = "ScrollBG";
        std::string_view scroller = "InventoryScroller";
        std::string_view iconOnScroller;
        bool scrollerOnly = false; // only the thumb
        bool showWhenStill = true; // false: the thumb fades out when nothing moves
        float height = 450;
    };
    void SetScrollPane(ScrollPaneBase* pane);
    void Init(const Look& look);
    void Init() { Init(Look()); }
    // Values of 0 are calculated.
    void SetHeight(float height, float scrollBarWidth, float buttonYSpacing = 0, float scrollerHeight = 0);
    void SetHeight(float height) override { SetHeight(height, 0); }
    void SetScrollerOnly(bool scrollerOnly);
    void SetScrollerIcon(std::string_view name);
    void RemoveScrollBackground() { track->RemoveFromParent(); }
    void SetScrollWidthScale(float scale) { scrollWidthScale = scale; } // takes effect with the next SetHeight
    float ScrollerWidth() const { return scroller->Width(); }
    void SetScrollerMouseFlickEnabled(bool enabled);

    bool AllowScroll = true;
    bool StopDragging = false; // ends dragging in the next frame
    bool MouseWheel(float velocity); // returns whether the pane moved
    void Flicked(Drawable& node, base::Vector2 velocity);

    void ScrollUp();
    void ScrollDown();
    void ScrollLeft();
    void ScrollRight();

    // Drag from press to release: with the thumb, or with the list itself, which moves the opposite way.
    void BeginDragScroll();
    void BeginTouchScroll();
    void BeginDragScrollReverse();

private:
    void ScrollPaneScrolled();
    void Update();
    void FollowPointer();
    float DragRange() const;
    void EndDrag();
    base::Vector2 ToDragged(base::Vector2 way) const;
    void PointerCame();
    void PointerLeft();
    void ShowThumbState();
    float ScrollerPosition() const;
    void PlaceScroller(float y);
    void ShowScroller();
    void HideScroller();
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

    bool pointerIsOver = false; // the thumb
    bool dragging = false;
    bool touchDragging = false;
    bool scrolledPassedEnds = false;
    float dragFactor = 1;
    float dragStart = 0; // the pane's percentage
    base::Vector2 dragStartMouse;
};

}
