/*
 * Supplies the answers of an owner that overrides nothing: it has no elements and no default, and
 * by returning false it leaves buttons and sticks to the code that asked.
 */
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

#include "engine/ui/gamepad/gamepad_button.h"

namespace engine
{

GamepadElements IGamepadElementOwner::GetAllGamepadElements() const
{
    return {};
}

IGamepadElement* IGamepadElementOwner::GetDefaultGamepadElement() const
{
    return nullptr;
}

bool IGamepadElementOwner::OnGamepadOwnerButton(GamepadButton, GamepadButtonMode)
{
    return false;
}

bool IGamepadElementOwner::OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode, Vector2)
{
    return false;
}

GamepadPriority IGamepadElementOwner::GetGamepadPriority() const
{
    return GamepadPriority::Dialog;
}

}
