/*
 * Passes the gamepad's questions and events on to the hosted panel. Hosted is asked anew at each
 * call and returns a reference, so a page must have a panel whenever the gamepad may reach it.
 */
#include "game/console/menu/console_host_panel.h"

namespace game
{

engine::GamepadElements ConsoleHostPanel::GetAllGamepadElements() const
{
    return Hosted().GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleHostPanel::GetDefaultGamepadElement() const
{
    return Hosted().GetDefaultGamepadElement();
}

bool ConsoleHostPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return Hosted().OnGamepadOwnerButton(button, mode);
}

bool ConsoleHostPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return Hosted().OnGamepadOwnerAxis(axis, mode, stick);
}

}
