/*
 * Declares a transition that slides between the edges of the screen and its middle. The style and
 * the offsets are read when a movement starts, so set them before it.
 */
#pragma once

#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/dialogs/transition_location.h"

namespace engine
{

// From one edge of the screen to the middle, and from there to another edge.
class DialogTransitionerSlide : public DialogTransitioner
{
public:
    using DialogTransitioner::DialogTransitioner;

    void SetTransitionStyle(TransitionLocation from, TransitionLocation to);
    // Shifts the resting place, and the place beyond the edge where an exit ends.
    float TargetOffsetX = 0;
    float TargetOffsetY = 0;

    void TransitionIn(Callback<void()> done) override;
    void TransitionOut(Callback<void()> done) override;
    Vector2 GetTargetPosition() const override;

private:
    void Slide(TransitionLocation from, TransitionLocation to, Callback<void()> done);
    Vector2 Middle() const;
    Vector2 StartPosition(TransitionLocation start) const;

    TransitionLocation fromSide = TransitionLocation::Left;
    TransitionLocation toSide = TransitionLocation::Right;
    // End of the latest Slide: Center after an entry, toSide after an exit.
    TransitionLocation target = TransitionLocation::Left;
};

}
