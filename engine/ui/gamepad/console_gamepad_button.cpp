/*
 * Greys a prompt while it isn't selected and claims a press only when it shows exactly that one
 * button.
 */
#include "engine/ui/gamepad/console_gamepad_button.h"

namespace engine
{

bool ConsoleGamepadButton::OnGamepadSelectionChanged(bool selected)
{
    SetEnabled(selected);
    return true;
}

bool ConsoleGamepadButton::OnGamepadButton(GamepadButton button, GamepadButtonMode)
{
    return data.Buttons.size() == 1 && data.Buttons.front() == button;
}

}
