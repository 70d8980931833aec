/*
 * Shows a message for some seconds and then hides itself. The constructor fixes the size, so Show
 * swaps the text, centres it and starts the timer that calls Hide.
 */
#include "engine/ui/dialogs/notification.h"

#include "engine/core/display.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/kit.h"

namespace engine
{

Notification::Notification(Drawable* parentClip) : Dialog(parentClip)
{
    // The box is 540 x 180 on dense displays, else 270 x 90.
    const std::int32_t scale = Display::Instance().HighDensityDisplay() ? 2 : 1;
    DialogWidth = 270 * scale;
    DialogHeight = 90 * scale;
    PlayDialogSounds = false;
    AddPanel(*this, "GameList_PopUpBg", {0, 0, float(DialogWidth), float(DialogHeight)});
    text = AddLabel(*this, "", "Zhavarr14");
}

void Notification::Show(std::string_view message, float seconds)
{
    active = true;
    ParentClip()->addChildAt(this, -1);
    ChangeText(*text, message);
    Arrangement(text).PlaceInMiddleOf({0, 0, float(DialogWidth), float(DialogHeight)});
    Transitioner->TransitionIn(nullptr);
    showTimer.Start(seconds, Bind(this, [this] { Hide(); }));
}

}
