/*
 * Asks a question with up to two buttons and an optional checkbox, and reports the choice through
 * a callback. One box serves many questions: Show replaces texts, callbacks and visibility before
 * it lays out and opens the dialog. Clicks, the gamepad's B and Leave all end in Answer, which
 * calls back and then hides. The checkbox reports its ticks separately, as they happen.
 */
#include "game/dialogs/widgets/pretty_message_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"

namespace game
{

namespace
{

constexpr Vector2 buttonSize{100, 40};
constexpr std::string_view font = "Zhavarr14";

}

PrettyMessageBox::PrettyMessageBox(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.consoleWidth = 570}),
      okButton(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize)),
      cancelButton(engine::AddButton(*this, "Button_SimpleRed", "", buttonSize))
{
    okButton->OnClick = Bind<&PrettyMessageBox::ClickedOK>(this);
    cancelButton->OnClick = Bind<&PrettyMessageBox::ClickedCancel>(this);
    if (engine::IsConsole()) {
        okButton->SetConsoleButton(engine::GamepadButton::A);
        cancelButton->SetConsoleButton(engine::GamepadButton::B);
    }
}

// Only when one is wanted: without a gamepad the first box opens before the checkbox has a picture.
void PrettyMessageBox::EnsureCheckbox()
{
    if (checkbox)
        return;
    checkbox = New<TitledCheckbox>(TitledCheckbox::TitleSide::Left, "");
    addChild(checkbox);
    checkbox->OnClick = Bind<&PrettyMessageBox::CheckboxClicked>(this);
    checkbox->SetGamepadButton(engine::GamepadButton::Y);
}

void PrettyMessageBox::Show(std::string_view message, std::string_view okText, std::string_view closeText,
    Callback<void(bool ok)> answered, const PrettyBoxOptions& options)
{
    AllowClose = true;
    callback = std::move(answered);
    checkboxCallback = options.checkboxCallback;
    SetMessage(message, options.scroll);
    okButton->SetVisible(!okText.empty());
    okButton->SetButtonText(okText, font);
    // Holding is asked for on consoles only; elsewhere a click is enough, whatever the options
    // say.
    okButton->SetHold(options.consoleLongPress && engine::IsConsole());
    cancelButton->SetVisible(!closeText.empty());
    cancelButton->SetButtonText(closeText, font);
    if (!options.checkboxText.empty()) {
        // Must come first, since the checkbox is null until a question needs it.
        EnsureCheckbox();
        checkbox->Init(options.checkboxText, font);
        checkbox->SetSelected(options.checkboxDefaultSelected);
    }
    // Outside the condition above, because a checkbox made for an earlier question has to vanish
    // when this one has none.
    if (checkbox)
        checkbox->SetVisible(!options.checkboxText.empty());
    Layout(engine::Column(10, {checkbox, engine::Spread({okButton, cancelButton})}, engine::Across::Middle));
    ShowDialog();
}

void PrettyMessageBox::Answer(bool ok)
{
    if (IsHiding())
        return; // a second click while it leaves
    callback(ok);
    Hide();
}

void PrettyMessageBox::CheckboxClicked()
{
    checkboxCallback(checkbox->Selected());
}

bool PrettyMessageBox::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The checkbox is offered the button first, and what it handles goes no further.
    if (checkbox && checkbox->Visible() && checkbox->OnGamepadButton(button, mode))
        return true;
    // A is passed on in all modes, as a button that must be held needs more than the press. B
    // cancels at once on Down, and does nothing if the cancel button is hidden.
    if (button == engine::GamepadButton::A && okButton->Visible())
        okButton->OnGamepadButton(button, mode);
    else if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down && cancelButton->Visible())
        ClickedCancel();
    // Also true for buttons without a use here, so they count as handled.
    return true;
}

}
