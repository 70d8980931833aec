/*
 * Default answers for elements without their own: no Highlight is needed, and input goes on to the
 * owner.
 */
#include "engine/core/i_gamepad_element.h"

namespace engine
{

bool IGamepadElement::OnGamepadSelectionChanged(bool)
{
    return true;
}

bool IGamepadElement::OnGamepadButton(GamepadButton, GamepadButtonMode)
{
    return false;
}

bool IGamepadElement::OnGamepadAxis(GamepadAxis, GamepadAxisMode, Vector2)
{
    return false;
}

}
