/*
 * Shows a price on a button and reports a click together with that price. Init ties the button to
 * a Cost and decides whether it can be pressed; mouse clicks and gamepad presses then both pass
 * through Click to OnClick.
 */
#include "game/dialogs/trials/trials_cost_button.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"

namespace game
{

TrialsCostButton::TrialsCostButton(std::string_view labelText)
    : button(engine::AddButton(*this, "Button_SimpleGreen", "")),
      icon(engine::AddIcon(*this, "", {22, 22})),
      amount(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true})),
      label(engine::AddLabel(*this, labelText, "Zhavarr14", {.outlined = true}))
{
    IsGamepadTraversible = true;
    // The icon lies on the button, so it must not catch the mouse in its place.
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    label->SetVisible(!labelText.empty());
    button->OnClick = Bind<&TrialsCostButton::Click>(this);
}

void TrialsCostButton::Init(Cost& price, bool enabled)
{
    // Only the address is kept, so the Cost has to outlive this button. Init must run before a
    // click can be answered.
    cost = &price;
    button->SetName(base::Concat("pay ", price.DefKey.Text()));
    icon->SetGraphicByID(price.GraphicID());
    engine::ChangeText(*amount, base::Concat("x", price.Amount));
    button->SetEnabled(enabled && price.Met());
    SetAlpha(button->Enabled() ? 1 : 0.6f);
}

void TrialsCostButton::Layout(std::int32_t width, std::int32_t height)
{
    button->SetDimensions(width, height);
    // Centred on the button's face height instead of its full height, after SetDimensions has set
    // it.
    engine::Column(0, {engine::Row(4, {icon, amount}), label}, engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, float(width), float(button->FaceHeight())});
}

// Returns the inner button, not the TrialsCostButton; null if the list is empty or every price is
// disabled.
engine::DrawableButton* TrialsCostButton::FirstPayable(std::span<const Ref<TrialsCostButton>> prices)
{
    const auto found = std::ranges::find_if(prices, [](const auto& price) { return price->button->Enabled(); });
    return found != prices.end() ? (*found)->button.Get() : nullptr;
}

void TrialsCostButton::SetConsoleButton(engine::GamepadButton to)
{
    const auto shown = New<engine::ConsoleButton>();
    shown->Init(engine::ConsoleButtonData(to, "$", "Zhavarr20", 24));
    shown->SetPosition({4, 4});
    shown->SetMouseEnabled(false);
    addChild(shown);
}

void TrialsCostButton::Click()
{
    // Checked here because dialogs call Click directly for a gamepad button, without going through
    // the inner button.
    if (button->Enabled())
        OnClick(*cost);
}

}
