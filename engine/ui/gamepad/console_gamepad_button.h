#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/names.h"
#include "engine/ui/gamepad/console_button.h"

namespace engine
{

// A prompt that can be selected; greyed while it isn't.
// Nothing in the game makes one yet.
class ConsoleGamepadButton : public ConsoleButton, public IGamepadElement
{
public:
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override; // true for its one button, in any mode
};

}
