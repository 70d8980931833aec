/*
 * Lets a player accept the username the handler suggests or ask it for another. Show keeps the
 * handler, which the other steps read, so it has to come first. Both requests are answered later
 * through callbacks, and the two buttons stay disabled until then. A success hides the dialog and
 * calls OnNamed, while a new suggestion just lays the dialog out again.
 */
#include "game/dialogs/trials/trials_pick_username_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float width = 500, margin = 32;
constexpr Vector2 buttonSize{160, 44};

}

TrialsPickUsernameDialog::TrialsPickUsernameDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("trials_pick_username_title"_sym, "Pick Username"), {width, 250}),
      description(engine::AddLabel(*this,
          game::Text("trials_pick_username_description"_sym,
              "Please pick a username! This username will be visible to other players when playing Trials of Mount "
              "Zhavarr"),
          "Verdana16", {.width = width - 2 * margin, .align = "center"})),
      name(engine::AddLabel(*this, "", "Zhavarr26",
          {.width = width - 2 * margin, .align = "center", .outlined = true, .color = TrialsLook::Honey})),
      acceptButton(engine::AddButton(
          *this, "Button_SimpleGreen", game::Text("trials_pick_username_yes"_sym, "That's me!"), buttonSize)),
      otherButton(engine::AddButton(
          *this, "Button_SimpleRed", game::Text("trials_pick_username_no"_sym, "I don't like it!"), buttonSize))
{
    SetClickBackgroundToClose(false);
    acceptButton->OnClick = Bind<&TrialsPickUsernameDialog::Accept>(this);
    otherButton->OnClick = Bind<&TrialsPickUsernameDialog::AskForAnother>(this);
}

void TrialsPickUsernameDialog::Show(UserTrialsHandler& trials)
{
    handler = &trials;
    // The dialog may have been hidden with a request still open, which leaves the buttons
    // disabled.
    Wait(false);
    Layout();
    ShowDialog();
}

void TrialsPickUsernameDialog::Layout()
{
    // The name has to be in place before the column is measured, as the dialog's height follows
    // from the content.
    TrialsLook::ShowPlayerName(*name, handler->SuggestedUsername);
    const engine::Arrangement content
        = engine::Column(18, {description, name, engine::Row(16, {acceptButton, otherButton})}, engine::Across::Middle);
    const float top = Frame().BottomOfTitleBar() + 24;
    content.PlaceAt({margin, top});
    Resize({width, top + content.Size().y + margin});
}

// The handler reports a refusal by the server.
void TrialsPickUsernameDialog::Accept()
{
    Wait(true);
    handler->SetUsername(Bind(this, [this](bool success) {
        Wait(false);
        // The answer may arrive after the dialog was closed. Then it must neither hide again nor
        // tell anybody.
        if (!success || !Active() || IsHiding())
            return;
        // Hide empties OnNamed, so a copy is taken first. It is called last, when the dialog is
        // already on its way out.
        const Callback<void()> named = OnNamed;
        Hide();
        named();
    }));
}

void TrialsPickUsernameDialog::Hide(bool instant)
{
    // Each hiding forgets the listener, so OnNamed has to be set anew for each showing.
    OnNamed = {};
    FramedDialog::Hide(instant);
}

void TrialsPickUsernameDialog::AskForAnother()
{
    Wait(true);
    // The handler holds the new suggestion by the time it calls back, and Layout reads it from
    // there.
    handler->RefreshUsername(Bind(this, [this] {
        Wait(false);
        Layout();
    }));
}

void TrialsPickUsernameDialog::Wait(bool waits)
{
    acceptButton->SetEnabled(!waits);
    otherButton->SetEnabled(!waits);
}

}
