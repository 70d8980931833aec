/*
 * Asks a question or gives a notice, then runs one of two callbacks and hides. Show copies the
 * callbacks and settings out of its options and refits the widgets, so the same dialog can be used
 * again with other texts. The buttons, Leave and the timer all lead to Answer, which ignores
 * whatever comes while the dialog is already hiding.
 */
#include "game/dialogs/generic_confirmation_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/game_text.h"
#include "platform/input/input.h"

namespace game
{

namespace
{

constexpr float width = 380;
// Centred in the width of 380: 95 + 190 + 95.
constexpr Rect titleArea{95, -25, 190, 50}; // half of it above the frame
constexpr float iconSize = 64;

}

GenericConfirmationDialog::GenericConfirmationDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, 150}, .font = "Zhavarr18", .align = "center"}),
      titleBox(engine::AddPanel(*this, "UI_TitleBox", titleArea)),
      title(engine::AddLabel(
          *this, "", "Zhavarr22", {.width = titleArea.width - 20, .align = "center", .outlined = true})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      buttons(New<ResponseButtonsHolder>("Yes", "Cancel", "Zhavarr18")),
      holdText(engine::AddLabel(*buttons, game::Text("TIMEGATEITEM_CLICK_AND_TEXT"_sym, "Click and hold"), "Verdana10"))
{
    addChild(buttons);
    buttons->AcceptButton().OnClick = Bind<&GenericConfirmationDialog::ClickedConfirm>(this);
    buttons->RefuseButton().OnClick = Bind<&GenericConfirmationDialog::ClickedCancel>(this);
}

void GenericConfirmationDialog::Show(std::string_view body, const ConfirmationOptions& options)
{
    confirm = options.confirm;
    cancel = options.cancel;
    instantHide = options.instantHide;
    SetMessage(body, {}, options.highlight.value_or(Color::White));
    SetTitle(options.title);
    icon->SetGraphicByName(options.iconGraphicName);
    icon->SetVisible(!options.iconGraphicName.empty());
    buttons->UpdateTexts(options.yesText, options.noText);
    buttons->Layout(width);
    engine::DrawableButton& yes = buttons->AcceptButton();
    yes.SetHold(options.hold);
    holdText->SetVisible(options.hold && !engine::IsConsole()); // a gamepad's prompt shows it
    // A strip 18 high, directly under the accept button and as wide as it. It reads that button's
    // place, so the buttons must be laid out first.
    engine::Row(0, {holdText}).PlaceInMiddleOf({yes.X(), buttons->Height(), yes.Width(), 18});

    // The lower half of the title plate reaches into the frame, so 50 / 2 = 25 stay free above the
    // icon. Without a title nothing is kept free.
    const float belowTitle = options.title.empty() ? 0 : titleArea.height / 2;
    const float belowButtons = holdText->Visible() ? 8 : 0; // else the text touches the frame
    Layout(engine::Column(0, {engine::Space({0, belowTitle}), icon}, engine::Across::Middle),
        engine::Column(0, {buttons, engine::Space({0, belowButtons})}));
    GrowFrom(options.startX, options.startY);
    ShowDialog(options.instantShow);
    // If the dialog is shown again without being hidden, the timer of the previous question would
    // otherwise answer this one.
    dismissTimer.Stop();
    if (options.autoConfirm)
        dismissTimer.Start(*options.autoConfirm, Bind<&GenericConfirmationDialog::ClickedConfirm>(this));
}

// In the largest font that needs a single line.
void GenericConfirmationDialog::SetTitle(std::string_view to)
{
    titleBox->SetVisible(!to.empty());
    title->SetVisible(!to.empty());
    for (const char* const font : {"Zhavarr22", "Zhavarr20", "Zhavarr18", "Zhavarr16"}) {
        title->SetText(to, font, "center");
        // The limit is 0.75 * 50 = 37.5. If the text is too high in each font, the last and
        // smallest one stays.
        if (title->TextHeight() <= 0.75f * titleArea.height)
            break;
    }
    engine::Arrangement(title).PlaceInMiddleOf(titleArea);
}

void GenericConfirmationDialog::Answer(const Callback<void()>& answer)
{
    // The first answer stands; clicks during the hiding are dropped.
    if (IsHiding())
        return;
    dismissTimer.Stop();
    answer();
    Hide();
}

// The argument is ignored, as the options given to Show decide whether hiding is instant. The
// timer is stopped here too, because a hide that doesn't come from Answer would otherwise be
// followed by a late "yes".
void GenericConfirmationDialog::Hide(bool)
{
    dismissTimer.Stop();
    Dialog::Hide(instantHide);
}

void GenericConfirmationDialog::Leave()
{
    // A visible refuse button marks a question, and leaving a question cancels it.
    buttons->RefuseButton().Visible() ? ClickedCancel() : ClickedConfirm();
}

void GenericConfirmationDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    // Otherwise one press of Enter could also answer a dialog that lies below another.
    if (engine::DialogManager::Instance().GetTopDialog() != this)
        return;
    if (platform::Input::GetKeyDown(platform::KeyCode::Return)
        || platform::Input::GetKeyDown(platform::KeyCode::KeypadEnter))
        buttons->AcceptButton().Clicked();
}

bool GenericConfirmationDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The buttons see the press first; B leaves the dialog only if they had no use for it.
    if (buttons->OnGamepadButton(button, mode))
        return true;
    if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down)
        return Leave(), true;
    return MessageDialog::OnGamepadOwnerButton(button, mode);
}

}
