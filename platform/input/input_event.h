#pragma once

#include "base/vector.h"
#include "platform/input/key_code.h"

namespace platform
{

// One thing that a hand did: from the machine, or from a test or a journey as if it were.
struct InputEvent {
    enum class Kind : std::uint8_t {
        PointerMove, // position
        PointerDown, // number of the button: 0 is the primary one
        PointerUp,
        Wheel, // amount in notches, up is positive
        KeyDown, // key; repeated while it is held
        KeyUp,
        Text, // what was typed
        Composition, // what an input method shows while it is at work
        GamepadAxis, // number of the axis, amount
        FocusLost,
    };
    Kind kind;
    int number = 0;
    KeyCode key = KeyCode::None;
    float amount = 0;
    base::Vector2 position; // in pixels, y up from the bottom edge of the window
    std::string text;
    bool repeated = false;
};

}
