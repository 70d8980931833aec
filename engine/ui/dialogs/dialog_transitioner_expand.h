#pragma once

#include "engine/core/count_waiter.h"
#include "engine/ui/dialogs/dialog_transitioner.h"

namespace engine
{

// Grows out of a point, such as the clicked button, and shrinks back into it. That point and the place where the dialog
// rests are the middle of the screen until others are set.
class DialogTransitionerExpand : public DialogTransitioner
{
public:
    using DialogTransitioner::DialogTransitioner;

    // An end of -1 keeps the last one.
    void SetValues(float startX, float startY, float endX = -1, float endY = -1, bool dontSettle = false);

    void TransitionIn(Callback<void()> done) override;
    void TransitionOut(Callback<void()> done) override;
    Vector2 GetTargetPosition() const override { return end.value_or(Centered()); }

private:
    void Grow(SimpleTween::TweenFunction curve, float fromScale, float toScale, Vector2 from, Vector2 to);
    Vector2 StartPosition() const;
    void StopTweens() override;

    SimpleTween scaleX;
    SimpleTween scaleY;
    CountWaiter waiter{CountWaiterMode::WaitForGo};
    float seconds = 0.2f;
    std::optional<Vector2> start;
    std::optional<Vector2> end;
};

}
