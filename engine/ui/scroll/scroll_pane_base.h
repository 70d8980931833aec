#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// What a scroll bar, the wheel and touches can do to a list. 0 is the start, 1 the end; while somebody pulls the list
// past an end it lies a little beyond.
class ScrollPaneBase : public Drawable
{
public:
    base::Event<void(ScrollPaneBase&)> OnScroll; // it has moved
    float ScrollPercent = 0;
    bool Horz = false;
    float ScrollAreaHeight = 0; // what one sees of it
    float ScrollAreaWidth = 0;

    virtual void AddScrollVelocity(float) { } // pixels a second, towards the end
    virtual void SetScrollVelocity(float) { }
    virtual void ScrollToPercent(float, bool instant = false) { static_cast<void>(instant); }
    virtual void SetScrollPercent(float) { } // at once
    virtual std::int32_t GetScrollHeight() { return 0; } // pixels that can't be seen at the same time
    virtual void ScrollUp() { }
    virtual void ScrollDown() { }
    virtual void ScrollLeft() { }
    virtual void ScrollRight() { }
    virtual void EnsureScrollPositionValid() { }
};

}
