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
        Touch, // number of the finger, its position; amount 0 when it leaves the screen
        FocusLost,
        FrameEnd, // what follows waits for the next frame
    };
    Kind kind;
    int number = 0;
    KeyCode key = KeyCode::None;
    float amount = 0;
    base::Vector2 position; // in pixels, y up from the bottom edge of the window
    std::string text;
    bool repeated = false;
};

// The axes of a gamepad, in the order of the numbers in InputEvent. Right and up are positive; triggers rest at 0.
enum class PadAxis : std::uint8_t {
    LeftStickX,
    LeftStickY,
    RightStickX,
    RightStickY,
    DPadX,
    DPadY,
    LeftTrigger,
    RightTrigger,
};

}
