/*
 * Slides a dialog between a place below the screen and one in its lower half, with the direction
 * deciding which is the start.
 */
#include "engine/ui/dialogs/dialog_transitioner_popup.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

void DialogTransitionerPopup::TransitionIn(Callback<void()> done)
{
    Slide(true, std::move(done));
}

void DialogTransitionerPopup::TransitionOut(Callback<void()> done)
{
    Slide(false, std::move(done));
}

void DialogTransitionerPopup::Slide(bool up, Callback<void()> done)
{
    MeasureDialog();
    shown = up;
    Move(Place(!up), Place(up), 0.5f, std::move(done));
}

Vector2 DialogTransitionerPopup::Place(bool onScreen) const
{
    const EngineSettings& screen = EngineSettings::Instance();
    const std::int32_t half = screen.ScreenHeight / 2;
    // With a screen 600 high and a dialog 100 high, it rests at 300 + (300 - 100) / 2 = 400 and
    // starts from 600 + 100 = 700.
    return {float((screen.ScreenWidth - dialog.DialogWidth) / 2),
        float(onScreen ? half + (half - dialog.DialogHeight) / 2 : screen.ScreenHeight + dialog.DialogHeight)};
}

}
