/*
 * Turns the chosen edges into a start and an end for the base class's Move. An entry runs from
 * fromSide to the middle, an exit from the middle to toSide; both go through Slide, which measures
 * the dialog first because the places depend on its size.
 */
#include "engine/ui/dialogs/dialog_transitioner_slide.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

void DialogTransitionerSlide::SetTransitionStyle(TransitionLocation from, TransitionLocation to)
{
    fromSide = from;
    toSide = to;
}

void DialogTransitionerSlide::TransitionIn(Callback<void()> done)
{
    Slide(fromSide, TransitionLocation::Center, std::move(done));
}

// Leaves from the middle even if an earlier movement was stopped elsewhere, since Move puts the
// dialog at its start first.
void DialogTransitionerSlide::TransitionOut(Callback<void()> done)
{
    Slide(TransitionLocation::Center, toSide, std::move(done));
}

void DialogTransitionerSlide::Slide(TransitionLocation from, TransitionLocation to, Callback<void()> done)
{
    MeasureDialog();
    // Must be set before the call of GetTargetPosition below, which reads it.
    target = to;
    Move(StartPosition(from), GetTargetPosition(), OverrideTime.value_or(0.5f), std::move(done));
}

// Both ends are built on this, so the offsets also shift the axis along which the dialog doesn't
// slide.
Vector2 DialogTransitionerSlide::Middle() const
{
    return Vector2{TargetOffsetX, TargetOffsetY} + Centered();
}

// Unlike the end position it has no offset towards the edge, and above the screen it counts what the dialog shows.
Vector2 DialogTransitionerSlide::StartPosition(TransitionLocation start) const
{
    const Vector2 middle = Middle(), screen = EngineSettings::Instance().ScreenSize();
    switch (start) {
    case TransitionLocation::Left:
        return {-float(dialog.DialogWidth), middle.y};
    case TransitionLocation::Right:
        return {screen.x, middle.y};
    case TransitionLocation::Top:
        return {middle.x, -dialog.Height()};
    case TransitionLocation::Bottom:
        return {middle.x, screen.y};
    case TransitionLocation::Center:
        break;
    }
    return middle;
}

Vector2 DialogTransitionerSlide::GetTargetPosition() const
{
    const Vector2 middle = Middle(), screen = EngineSettings::Instance().ScreenSize();
    switch (target) {
    case TransitionLocation::Left:
        // With a width of 300 and an offset of 20, an exit to the left ends at 20 - 300 = -280,
        // while an entry from there starts at -300.
        return {TargetOffsetX - float(dialog.DialogWidth), middle.y};
    case TransitionLocation::Right:
        return {TargetOffsetX + screen.x, middle.y};
    case TransitionLocation::Top:
        return {middle.x, TargetOffsetY - float(dialog.DialogHeight)};
    case TransitionLocation::Bottom:
        return {middle.x, TargetOffsetY + screen.y};
    case TransitionLocation::Center:
        break;
    }
    return middle;
}

}
