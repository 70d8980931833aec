/*
 * Puts a message before the player with three answers: recall the missing valdruns, skip them or
 * cancel. Show takes the callbacks for recall and skip, lays out the box around the message and
 * opens it. Answer runs a given callback and then hides the box.
 */
#include "game/dialogs/load_formation_recall_message_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 wideButton{230, 40};

}

LoadFormationRecallMessageBox::LoadFormationRecallMessageBox(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {520, 180}, .align = "center"}),
      recallButton(engine::AddButton(*this, "Button_SimpleGreen",
          game::Text("recall_missing_valdruns"_sym, "Recall Missing Valdruns"), wideButton)),
      skipButton(engine::AddButton(
          *this, "Button_SimpleBlue", game::Text("skip_missing_valdruns"_sym, "Skip Missing Valdruns"), wideButton)),
      cancelButton(engine::AddButton(*this, "Button_SimpleRed", game::Text("CANCEL_TEXT"_sym, "Cancel"), {120, 40}))
{
    recallButton->OnClick = Bind<&LoadFormationRecallMessageBox::ClickedRecall>(this);
    skipButton->OnClick = Bind<&LoadFormationRecallMessageBox::ClickedSkip>(this);
    cancelButton->OnClick = Bind<&LoadFormationRecallMessageBox::ClickedCancel>(this);
    // The button signs are for consoles, while the actions below are bound on each platform, so a
    // gamepad works elsewhere too.
    if (engine::IsConsole()) {
        recallButton->SetConsoleButton(engine::GamepadButton::A);
        skipButton->SetConsoleButton(engine::GamepadButton::X);
        cancelButton->SetConsoleButton(engine::GamepadButton::B);
    }
    SetButtonAction(engine::GamepadButton::A, Bind<&LoadFormationRecallMessageBox::ClickedRecall>(this));
    SetButtonAction(engine::GamepadButton::X, Bind<&LoadFormationRecallMessageBox::ClickedSkip>(this));
    SetButtonAction(engine::GamepadButton::B, Bind<&LoadFormationRecallMessageBox::ClickedCancel>(this));
}

void LoadFormationRecallMessageBox::Show(std::string_view message, Callback<void()> recall, Callback<void()> skip)
{
    // Both callbacks are replaced on each Show, so none is left from an earlier question.
    onRecall = std::move(recall);
    onSkip = std::move(skip);
    SetMessage(message);
    // The message is set before this, so the layout can count it in. The two wide buttons take 460
    // of the least width of 520, and cancel stands in the middle below them.
    Layout(engine::Column(13, {engine::Spread({recallButton, skipButton}), cancelButton}, engine::Across::Middle));
    ShowDialog();
}

void LoadFormationRecallMessageBox::Answer(const Callback<void()>& answer)
{
    // A second press while the box is closing is ignored, so one question can't be answered twice.
    if (IsHiding())
        return;
    answer();
    Hide();
}

}
