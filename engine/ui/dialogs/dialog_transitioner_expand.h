#pragma once

#include "engine/core/count_waiter.h"
#include "engine/ui/dialogs/dialog_transitioner.h"

namespace engine
{

// Grows out of a point, such as the clicked button, and shrinks back into it.
class DialogTransitionerExpand : public DialogTransitioner
{
public:
    using DialogTransitioner::DialogTransitioner;

    // An end of -1 keeps the last one. Without a call it grows from the middle of the screen.
    void SetValues(float startX, float startY, float endX = -1, float endY = -1, bool dontSettle = false);

    void TransitionIn(Callback<void()> done) override;
    void TransitionOut(Callback<void()> done) override;
    Vector2 GetTargetPosition() const override { return end; }

private:
    void Grow(SimpleTween::TweenFunction curve, float fromScale, float toScale, Vector2 from, Vector2 to);
    void StopTweens() override;

    SimpleTween scaleX;
    SimpleTween scaleY;
    CountWaiter waiter{CountWaiterMode::WaitForGo};
    float seconds = 0.3f;
    Vector2 start{-1, -1};
    Vector2 end{-1, -1};
};

}
