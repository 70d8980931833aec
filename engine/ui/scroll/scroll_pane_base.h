#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Interface for scrolling a list with a scroll bar, the wheel or touch. 0 is the start, 1 the end; values slightly
// outside occur while a list is pulled beyond its ends.
class ScrollPaneBase : public Drawable
{
public:
    base::Event<void(ScrollPaneBase&)> OnScroll; // raised after scrolling
    float ScrollPercent = 0;
    bool Horz = false;
    float ScrollAreaHeight = 0; // height of the visible part
    float ScrollAreaWidth = 0;

    virtual void AddScrollVelocity(float) { } // in pixels per second, positive towards the end
    virtual void SetScrollVelocity(float) { }
    virtual void ScrollToPercent(float, bool instant = false) { static_cast<void>(instant); }
    virtual void SetScrollPercent(float) { } // scrolls without animation
    virtual std::int32_t GetScrollHeight() { return 0; } // height of the hidden part in pixels
    virtual void ScrollUp() { }
    virtual void ScrollDown() { }
    virtual void ScrollLeft() { }
    virtual void ScrollRight() { }
    virtual void EnsureScrollPositionValid() { }
};

}
