/*
 * Lays out a message beside a turning circle and shows it at once or after a delay. Show sizes the
 * box and starts the transition; Appear sets the blocker, adds the box to its parent and on
 * consoles takes the gamepad.
 */
#include "engine/ui/dialogs/loading_text_box.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr Vector2 least{270, 90};
constexpr float mostTextWidth = 300, margin = 15; // of a message that says more than what is waited for

}

LoadingTextBox::LoadingTextBox(Drawable* parentClip)
    : Dialog(parentClip),
      background(AddPanel(*this, "GameList_PopUpBg")),
      text(AddLabel(*this, "", "Zhavarr14")),
      loadingCircle(AddGraphic(*this, "LoadingCircle"))
{
    PlayDialogSounds = locksControls = false;
    AllowClose = false; // closing it would allow a second purchase before the first is answered
}

void LoadingTextBox::Show(std::string_view message, float delay, bool, bool alwaysTransparent)
{
    hiding = false;
    active = true;
    transparent = alwaysTransparent;
    const float circle = loadingCircle->Width();
    text->SetTextAreaWidth(mostTextWidth);
    ChangeText(*text, message);
    // With a circle 40 wide and a text 200 wide: 80 + 200 + 30 = 310, which is more than the least
    // width of 270.
    const Vector2 size{std::max(least.x, 2 * circle + text->TextWidth() + 2 * margin),
        std::max(least.y, text->TextHeight() + 2 * margin)};
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    Framed(background, 0, Space(size)).PlaceAt({});
    loadingCircle->SetPosition({circle, size.y / 2});
    loadingCircle->gotoAndPlay(0);
    Arrangement(text).PlaceInMiddleOf({circle, 0, size.x - circle, size.y});
    // An earlier Show may still be waiting; its Appear must not come on top of this one's.
    delayTimer.Stop();
    if (delay > 0)
        delayTimer.Start(delay, Bind<&LoadingTextBox::Appear>(this), Repeat::Once, FrameTime::Real);
    else
        Appear();
    Transitioner->TransitionIn(nullptr);
}

void LoadingTextBox::Appear()
{
    BlockerInfo = transparent ? DialogBlockerInfo(DialogBlockerInfo::Invisible) : DialogBlockerInfo();
    ParentClip()->addChildAt(this, -1);
    if (IsConsole()) // elsewhere a text field would lose the focus
        GamepadManager::Instance().PushOwner(*this);
}

void LoadingTextBox::Hide(bool)
{
    // Asked before the timer stops, since a delay that still runs is what makes the hiding
    // instant.
    Dialog::Hide(delayTimer.Active());
    delayTimer.Stop();
}

}
