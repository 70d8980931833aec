/*
 * Shows a message with up to two buttons and passes the answer to a callback. Show sets the texts,
 * the size and whether the box may be hidden, then opens it. Clicks, the gamepad's A and B and
 * Leave end in Answer, which calls the callback before it hides the box.
 */
#include "engine/ui/dialogs/message_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"

namespace engine
{

MessageBox::MessageBox(Drawable* parentClip, const Measures& measures)
    : Dialog(parentClip),
      measures(measures),
      background(AddPanel(*this, "BGStandard")),
      text(AddLabel(*this, "", measures.font, {.align = "center"})),
      okButton(AddButton(*this, "Button_Green", "OK", measures.buttonSize)),
      cancelButton(AddButton(*this, "Button_Red", "Cancel", measures.buttonSize))
{
    PlayDialogSounds = false;
    okButton->OnClick = Bind<&MessageBox::ClickedOK>(this);
    cancelButton->OnClick = Bind<&MessageBox::ClickedCancel>(this);
}

void MessageBox::Show(std::string_view message, std::string_view okText, std::string_view closeText,
    Callback<void(bool ok)> answered, const Options& options)
{
    callback = std::move(answered);
    // Lets Answer notice that the callback has called Show again.
    ++questions;
    instantHide = options.instantHide;
    const bool hasButtons = !okText.empty() || !closeText.empty(), hasBoth = !okText.empty() && !closeText.empty();
    // Hide and Leave obey this. The buttons of a box that stays open still call the callback.
    enableHide = hasButtons && !options.forceNoHide;

    DialogWidth = options.width.value_or(measures.width);
    text->SetTextAreaWidth(0.85f * float(DialogWidth));
    ChangeText(*text, message);
    okButton->SetVisible(!okText.empty());
    okButton->SetButtonText(okText, measures.buttonFont);
    cancelButton->SetVisible(!closeText.empty());
    cancelButton->SetButtonText(closeText, measures.buttonFont);

    constexpr float margin = 20;
    const float buttons = hasButtons ? measures.buttonSize.y + margin : 0;
    // The given height is a minimum. A text 150 high above buttons 35 high needs 150 + 40 + 55 =
    // 245, so a box of 170 grows to that.
    DialogHeight
        = std::max(options.height.value_or(measures.height), std::int32_t(text->TextHeight() + 2 * margin + buttons));
    const float below = hasBoth ? measures.buttonSize.y / 2 : hasButtons ? margin : 0;
    const Rect box{0, 0, float(DialogWidth), float(DialogHeight)};
    Framed(background, 0,
        Column(0, {Spring(), text, Spring(), Spread({okButton, cancelButton}), Space({0, below})}, Across::Middle))
        .PlaceIn(box);
    ShowDialog();
}

void MessageBox::Answer(bool ok)
{
    if (IsHiding())
        return; // a second click while it leaves
    const std::uint32_t question = questions;
    callback(ok);
    if (question == questions) // the callback may have asked a new question in this box
        Hide(instantHide);
}

void MessageBox::Hide(bool instant)
{
    if (enableHide)
        Dialog::Hide(instant);
}

void MessageBox::Leave()
{
    if (enableHide)
        Answer(false);
}

bool MessageBox::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    // B answers false even in a box that shows only the OK button.
    if (mode != GamepadButtonMode::Down || (button != GamepadButton::A && button != GamepadButton::B))
        return false;
    Answer(button == GamepadButton::A);
    return true;
}

}
