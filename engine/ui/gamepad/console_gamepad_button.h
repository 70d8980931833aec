#pragma once

#include "engine/names.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/i_gamepad_element.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

class ConsoleGamepadButton : public ConsoleButton, public IGamepadElement
{
public:
    bool OnGamepadButton(GamepadButton, GamepadButtonMode) override; // true when its one button was used, in any mode
};

}
