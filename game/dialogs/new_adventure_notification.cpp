/*
 * Announces an unlocked adventure on a card and tells the caller once it is closed. Show stores
 * the callback, fills the card and takes the dialog's size from it. The A button, the card's
 * button and the timer used for chat play end in Hide, which stops the timer and runs the
 * callback.
 */
#include "game/dialogs/new_adventure_notification.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/fancy_icon_display.h"
#include "game/game_text.h"

namespace game
{

NewAdventureNotification::NewAdventureNotification(engine::Drawable* parentClip)
    : Dialog(parentClip),
      card(New<FancyIconDisplay>())
{
    addChild(card);
    if (engine::IsConsole())
        card->SetFonts("Zhavarr22", "Zhavarr22", "Verdana18");
    else
        card->SetFonts("Zhavarr16", "Zhavarr16", "Zhavarr10");
    card->SetColors(Color::FromHex(0xFFCF06), Color::FromHex(0xFFAA00), Color::White);
    SetClickBackgroundToClose(true);
    SetButtonAction(engine::GamepadButton::A, Bind<&NewAdventureNotification::Close>(this));
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    else // shows that the map waits for a click
        card->SetButtons({{game::Text("OK_TEXT"_sym, "OK"), Bind<&NewAdventureNotification::Close>(this)}});
}

void NewAdventureNotification::Show(const AdventureDef& adventure, Callback<void()> closed)
{
    constexpr float secondsForChat = 5;
    callback = std::move(closed);
    card->Init(adventure.GraphicID, game::Text("new_adventure_unlocked"_sym, "New Adventure Unlocked!"), adventure.Name,
        adventure.Description, Bind<&NewAdventureNotification::Close>(this));
    card->Layout();
    // The card's size is read only after its Layout, since the texts have just changed.
    DialogWidth = std::int32_t(card->Width());
    DialogHeight = std::int32_t(card->Height());
    if (engine::IsConsole())
        LayoutBottomContextMenu();
    ShowDialog();
    // With a chat playing, the dialog closes by itself after five seconds, so the game doesn't
    // wait for a click.
    if (GameSettings::Instance().IsTwitchPlays)
        dismissTimer.Start(secondsForChat, Bind<&NewAdventureNotification::Close>(this));
}

void NewAdventureNotification::Hide(bool instant)
{
    // A timer left running could close the next showing too early.
    dismissTimer.Stop();
    // Hide can be reached in several ways, so the callback is used up by its first call. It runs
    // before the base class hides the dialog.
    if (!Transitioner->Dismisses)
        callback.CallOnce();
    Dialog::Hide(instant);
}

}
