/*
 * Lets the player choose one of a difficulty's prices and passes the choice to a callback. Show
 * rebuilds the buttons, stacks message, buttons and vials from top to bottom, and fits the
 * dialog's height to them. A click, by mouse or gamepad, ends in Select, which closes the dialog
 * before it answers.
 */
#include "game/dialogs/trials/trials_cost_select_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/trials/trials_cost_button.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float width = 480, margin = 36, gap = 20;
constexpr std::int32_t buttonWidth = 128, buttonHeight = 64;

}

TrialsCostSelectDialog::TrialsCostSelectDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("trials_choose_vials"_sym, "Choose Your Vials"), {width, 300}),
      text(engine::AddLabel(*this, "", "Verdana14", {.width = width - 2 * margin, .align = "center"}))
{
    for (Ref<LegendaryNumberDisplay>& kind : vials) {
        kind = New<LegendaryNumberDisplay>();
        addChild(kind);
    }
    SetClickBackgroundToClose(false);
    // X and Y stand for the first and second price, which must match the pictures that Show puts
    // on the buttons.
    SetButtonAction(engine::GamepadButton::X, Bind(this, [this] { ClickButton(0); }));
    SetButtonAction(engine::GamepadButton::Y, Bind(this, [this] { ClickButton(1); }));
}

void TrialsCostSelectDialog::Show(
    TrialsDifficultyDef& difficulty, std::string_view message, Callback<void(Cost&)> selected)
{
    onSelected = std::move(selected);
    engine::ChangeText(*text, message);
    for (const Ref<TrialsCostButton>& old : std::exchange(buttons, {}))
        removeChild(old);
    for (Cost& cost : difficulty.CostOptions) {
        const auto button = New<TrialsCostButton>();
        // Nothing but the player's means can disable a price here.
        button->Init(cost, true);
        button->Layout(buttonWidth, buttonHeight);
        button->OnClick = Bind<&TrialsCostSelectDialog::Select>(this);
        // Tested before the button joins the list, so a size of 0 means the first button and 1 the
        // second. Further prices get no gamepad button.
        if (engine::IsConsole() && buttons.size() < 2)
            button->SetConsoleButton(buttons.empty() ? engine::GamepadButton::X : engine::GamepadButton::Y);
        addChild(button);
        buttons.push_back(button);
    }
    float y = Frame().BottomOfTitleBar() + gap;
    text->SetPosition({margin, y});
    y += std::ceil(text->TextHeight()) + gap;
    const float count = float(buttons.size()), step = buttonWidth + 6;
    // The last button has no gap after it, hence the + 6. Two buttons with a step of 134 begin at
    // (480 - 268 + 6) / 2 = 109 and 243, and the second ends at 371, again 109 from the edge.
    float x = std::floor((width - step * count + 6) / 2);
    for (const Ref<TrialsCostButton>& button : buttons) {
        button->SetPosition({x, y});
        x += step;
    }
    y += buttonHeight + gap;
    TrialsLook::ShowVials(vials, {0, y, width, 40});
    // Replaces the height of 300 from the constructor, as the height of the message is known only
    // now.
    Resize({width, y + 40 + margin});
    ShowDialog();
}

engine::IGamepadElement* TrialsCostSelectDialog::GetDefaultGamepadElement() const
{
    return TrialsCostButton::FirstPayable(buttons);
}

void TrialsCostSelectDialog::Select(Cost& cost)
{
    // Taken out before hiding and calling, so that a callback which shows this dialog again can
    // set a new one without it being cleared afterwards.
    const Callback<void(Cost&)> selected = std::exchange(onSelected, {});
    Hide();
    selected(cost);
}

void TrialsCostSelectDialog::ClickButton(std::size_t index)
{
    // A difficulty may have fewer prices than there are gamepad buttons; the press then does
    // nothing.
    if (index < buttons.size())
        buttons[index]->Click();
}

}
