/*
 * Lets the player type a migration code and sends it to the server after a confirmation. The
 * button and the Enter key both lead to AskForConfirmation(); a yes there sends the code in
 * Transfer(), and Answered() reports success. The code lives just in the text field, which Show()
 * empties.
 */
#include "game/dialogs/account/account_transfer_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 600, longestCode = 8;
constexpr float edge = 24;
constexpr Vector2 fieldSize{140, 36}, buttonSize{100, 36};

}

AccountTransferDialog::AccountTransferDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(New<GenericDialogBackground>(game::Text("SETTINGSPANEL_ACCOUNT_TRANSFER_TITLE"_sym, "WebGL Migration"),
          width, 0, Bind<&AccountTransferDialog::Close>(this))),
      code(engine::MakeTextField(longestCode, "", 4))
{
    // Added before the label, the field and the button, but sized last, since its height depends
    // on them.
    addChild(background);
    const auto text = engine::AddLabel(*this,
        game::Text("webgl_migration_dialog_description"_sym,
            "Please Enter your account-specific WebGL migration code that you collected from your source WebGL "
            "platform. Warning: This will replace your current platforms Quellane game data."),
        "Verdana14", {.width = float(width) - 2 * edge});
    // The field was made in the initialiser list; it becomes part of the dialog here.
    addChild(code);
    code->Layout(fieldSize.x, fieldSize.y);
    code->OnEnterPressed = Bind<&AccountTransferDialog::AskForConfirmation>(this);
    const auto enter = engine::AddButton(*this, "Button_SimpleGreen", game::Text("enter"_sym, "Enter"), buttonSize);
    enter->OnClick = Bind<&AccountTransferDialog::AskForConfirmation>(this);

    // The content starts one edge below the title bar and one edge in from the left.
    const Vector2 place{edge, background->BottomOfTitleBar() + edge};
    const Vector2 size
        = engine::Column(20, {text, engine::Row(10, {code, enter})}, engine::Across::Middle).PlaceAt(place);
    DialogWidth = width;
    // The height follows from the wrapped text. If the content starts at 74 and is 200 high, the
    // dialog is 74 + 200 + 24 = 298 high.
    DialogHeight = std::int32_t(place.y + size.y + edge);
    background->Layout(DialogWidth, DialogHeight);
}

void AccountTransferDialog::Show()
{
    // A code from an earlier showing must not be sent by mistake.
    code->SetText("");
    ShowDialog();
}

// The player can type at once; with a gamepad he selects the field first.
void AccountTransferDialog::FinishSlide()
{
    Dialog::FinishSlide();
    // Waits for the end of the slide before the field takes the keyboard. Consoles skip this, as
    // the field is selected with the gamepad there.
    if (!engine::IsConsole())
        code->Activate();
}

void AccountTransferDialog::Hide(bool instant)
{
    // Gives up the field's input before the dialog goes, however it is closed; Close() comes
    // through here too.
    code->Deactivate();
    Dialog::Hide(instant);
}

// Sends nothing yet, because the transfer replaces the account in use. The box is shown over the
// layer of this dialog, which stays open beneath it.
void AccountTransferDialog::AskForConfirmation()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("account_transfer_in_warning_text"_sym,
            "The account of that code takes the place of the one that you play here. Go on?"),
        game::Text("yes"_sym, "Yes"), game::Text("no"_sym, "No"), Bind<&AccountTransferDialog::Transfer>(this),
        {.overLayer = true});
}

void AccountTransferDialog::Transfer(bool ok)
{
    // The code is read when the player agrees, not when the question appears. A no leaves the
    // dialog and the typed code as they are, so the player can correct it.
    if (ok)
        ServerRequests::Instance().AccountTransferIn(code->Text(), Bind<&AccountTransferDialog::Answered>(this));
}

void AccountTransferDialog::Answered(const Json& answer)
{
    // The success box needs a true "okay" in the answer.
    if (SafeRead::Bool(answer, "okay"_sym))
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("account_transferred"_sym, "The account has been transferred."), game::Text("ok"_sym, "Ok"), {},
            {}, {.overLayer = true});
}

}
