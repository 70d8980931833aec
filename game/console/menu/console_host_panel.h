#pragma once

#include "game/console/menu/console_modal_panel.h"

namespace game
{

// A page that consists of a panel which dialogs show, too: it gets the gamepad.
class ConsoleHostPanel : public ConsoleModalPanel
{
public:
    using ConsoleModalPanel::ConsoleModalPanel;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

protected:
    virtual engine::IGamepadElementOwner& Hosted() const = 0;
};

}
