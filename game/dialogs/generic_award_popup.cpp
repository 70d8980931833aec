/*
 * Shows a message with a card for the award and a single button, and tells the caller when the
 * player is done with it. Show refills the same widgets each time, so one popup can serve many
 * awards. The button, gamepad A and B, and Leave all end in ClickedOK, which runs the callback and
 * then hides.
 */
#include "game/dialogs/generic_award_popup.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/fancy_icon_display.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

GenericAwardPopup::GenericAwardPopup(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {410, 250}, .font = "Arial14", .consoleWidth = 615}),
      rewardDisplay(New<FancyIconDisplay>()),
      okButton(engine::AddButton(*this, "Button_SimpleGreen", "OK", {100, 40}))
{
    addChild(rewardDisplay);
    okButton->OnClick = Bind<&GenericAwardPopup::ClickedOK>(this);
}

void GenericAwardPopup::Show(std::string_view message, std::string_view okText, std::int32_t iconID,
    std::string_view reward, std::string_view subDescription, Callback<void()> closed, const PrettyBoxOptions& options)
{
    constexpr float iconAbove = 20; // the card's icon stands out
    callback = std::move(closed);
    SetMessage(message, options.scroll);
    rewardDisplay->Init(iconID, reward, subDescription, "");
    rewardDisplay->Layout();
    okButton->SetButtonText(okText, "Zhavarr14");
    // The card and the button have their contents by now, so the column is arranged around what
    // they will show.
    Layout(engine::Column(10, {engine::Space({0, iconAbove}), rewardDisplay, okButton}, engine::Across::Middle));
    ShowDialog();
}

void GenericAwardPopup::ClickedOK()
{
    // A second press while the popup is closing must not run the callback again.
    if (IsHiding())
        return;
    callback();
    Hide();
}

bool GenericAwardPopup::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool closes = button == engine::GamepadButton::A || button == engine::GamepadButton::B;
    if (closes && mode == engine::GamepadButtonMode::Down)
        ClickedOK();
    // Buttons that do nothing here are reported as handled too.
    return true;
}

}
