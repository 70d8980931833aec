/*
 * Shows a message with a single cancel button, and calls back when the player cancels. Show
 * replaces the callback and texts before opening the box, and both the click and the gamepad's B
 * lead to ClickedCancel.
 */
#include "game/dialogs/widgets/recalling_valdruns_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

RecallingValdrunsBox::RecallingValdrunsBox(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.font = "Arial14", .consoleWidth = 570}),
      cancelButton(engine::AddButton(*this, "Button_SimpleRed", "Cancel", {100, 40}))
{
    cancelButton->OnClick = Bind<&RecallingValdrunsBox::ClickedCancel>(this);
}

void RecallingValdrunsBox::Show(
    std::string_view message, std::string_view cancelText, Callback<void()> cancelled, const PrettyBoxOptions& options)
{
    callback = std::move(cancelled);
    SetMessage(message, options.scroll);
    cancelButton->SetButtonText(cancelText, "Zhavarr14");
    // The hold applies to consoles only, even if the options ask for it elsewhere.
    cancelButton->SetHold(options.consoleLongPress && engine::IsConsole());
    Layout(cancelButton);
    ShowDialog();
}

void RecallingValdrunsBox::ClickedCancel()
{
    // Ignores further clicks while the box is leaving, so the callback runs once per showing.
    if (IsHiding())
        return;
    callback();
    Hide();
}

bool RecallingValdrunsBox::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down)
        ClickedCancel();
    // Other buttons are swallowed too.
    return true;
}

}
