/*
 * Asks a yes or no question with a checkbox to suppress it in future. The dialog stores no
 * preference: the checkbox reports each change through one callback and the buttons report the
 * answer through another. Show can be called repeatedly, since it replaces the callbacks and texts
 * and unticks the box before it lays out and opens the dialog.
 */
#include "game/dialogs/dont_show_again_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float width = 600;

}

DontShowAgainDialog::DontShowAgainDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, 150}, .font = "Zhavarr18", .align = "center"}),
      toggle(New<TitledCheckbox>()),
      buttons(New<ResponseButtonsHolder>("", "", "Zhavarr18"))
{
    addChild(toggle);
    addChild(buttons);
    toggle->OnClick = Bind<&DontShowAgainDialog::ClickedToggle>(this);
    toggle->SetGamepadButton(engine::GamepadButton::Y);
    // Consoles do not get the checkbox, so the toggled callback is not reached by a click there.
    toggle->SetVisible(!engine::IsConsole());
    buttons->AcceptButton().OnClick = Bind<&DontShowAgainDialog::ClickedOK>(this);
    buttons->RefuseButton().OnClick = Bind<&DontShowAgainDialog::ClickedCancel>(this);
}

void DontShowAgainDialog::Show(std::string_view body, std::optional<std::int32_t> x, std::optional<std::int32_t> y,
    Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled, std::string_view okText,
    std::string_view cancelText)
{
    AllowClose = true;
    onAnswer = std::move(answered);
    onToggle = std::move(toggled);
    SetMessage(body);
    toggle->Init(game::Text("dont_show_again"_sym, "Don't Show Again"), "Zhavarr14");
    toggle->SetSelected(false);
    // On a console the caller's button texts are ignored. Elsewhere, exactly "Ok" and "Cancel" are
    // swapped for their translations, and other texts appear as given, so the caller must
    // translate those.
    if (engine::IsConsole())
        buttons->UpdateTexts(game::Text("yep"_sym, "Yep"), game::Text("nope"_sym, "Nope"));
    else
        buttons->UpdateTexts(okText == "Ok" ? game::Text("OK_TEXT"_sym, "Ok") : std::string(okText),
            cancelText == "Cancel" ? game::Text("CANCEL_TEXT"_sym, "Cancel") : std::string(cancelText));
    buttons->Layout(width);
    Layout(engine::Column(10, {toggle, buttons}, engine::Across::Middle));
    // This needs the DialogWidth and DialogHeight that Layout has just set. The last argument
    // centres the dialog on the point: x = 500 with a width of 600 gives a left edge of 200. A
    // missing coordinate counts as 0 there.
    GrowFrom(x, y, Vector2{float(x.value_or(0) - DialogWidth / 2), float(y.value_or(0) - DialogHeight / 2)});
    ShowDialog();
}

void DontShowAgainDialog::Answer(bool yes)
{
    // Stops a second click from answering again while the dialog is hiding.
    if (IsHiding())
        return;
    onAnswer(yes);
    Hide();
}

void DontShowAgainDialog::ClickedToggle()
{
    // The change is reported at once and not with the answer, so a later Cancel does not take it
    // back.
    onToggle(toggle->Selected());
}

bool DontShowAgainDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The visibility test keeps a hidden checkbox from taking the Y button. The base class gets
    // what neither the checkbox nor the buttons handle.
    return (toggle->Visible() && toggle->OnGamepadButton(button, mode)) || buttons->OnGamepadButton(button, mode)
        || MessageDialog::OnGamepadOwnerButton(button, mode);
}

}
