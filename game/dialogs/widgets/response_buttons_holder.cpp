/*
 * Shows an accept and a refuse button, or the accept button alone, and passes gamepad buttons on
 * to them. The constructor and later changes of the texts go through UpdateTexts, which decides
 * between the two forms.
 */
#include "game/dialogs/widgets/response_buttons_holder.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Vector2 buttonSize{120, 40};

}

ResponseButtonsHolder::ResponseButtonsHolder(std::string_view yes, std::string_view no, std::string_view font)
    : accept(engine::AddButton(*this, "Button_SimpleGreen", yes, buttonSize)),
      refuse(engine::AddButton(*this, "Button_SimpleRed", no, buttonSize)),
      font(font)
{
    // Brings in the font and the look for a single button, which the buttons were made without.
    UpdateTexts(yes, no);
    IsGamepadTraversible = !engine::IsConsole();
    if (engine::IsConsole()) {
        accept->SetConsoleButton(engine::GamepadButton::A);
        refuse->SetConsoleButton(engine::GamepadButton::B);
    }
}

void ResponseButtonsHolder::UpdateTexts(std::string_view yes, std::string_view no)
{
    const bool isSingle = no.empty();
    refuse->SetVisible(!isSingle);
    refuse->SetButtonText(no, font);
    accept->SetBackgroundGraphic(isSingle ? "Button_SimpleBlue" : "Button_SimpleGreen");
    accept->SetButtonText(yes, font);
}

void ResponseButtonsHolder::Layout(float rowWidth)
{
    width = rowWidth;
    engine::Spread({accept, refuse}).PlaceIn({0, 0, width, buttonSize.y});
}

float ResponseButtonsHolder::Height() const
{
    return buttonSize.y;
}

bool ResponseButtonsHolder::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Everything but B goes to the accept button. B clicks the refuse button when pressed, and its
    // other modes count as handled too while that button is visible. With a single button B
    // returns false.
    if (button != engine::GamepadButton::B)
        return accept->OnGamepadButton(button, mode);
    if (refuse->Visible() && mode == engine::GamepadButtonMode::Down)
        refuse->Clicked();
    return refuse->Visible();
}

}
