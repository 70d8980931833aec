/*
 * Numbers gamepad buttons and press phases; the underlying types must match the forward
 * declarations in other headers.
 */
#pragma once

#include <cstdint>

namespace engine
{

enum class GamepadButton : std::int32_t {
    None,
    A,
    B,
    X,
    Y,
    LeftBump,
    RightBump,
    LeftTrigger,
    RightTrigger,
    DPadUp,
    DPadLeft,
    DPadRight,
    DPadDown,
    L3,
    R3,
    Select,
    Start,
    DPadAll,
    DPadLeftRight,
    DPadUpDown
};

enum class GamepadButtonMode : std::int32_t { Down, Hold, Up };

}
