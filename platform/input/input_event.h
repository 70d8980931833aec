#pragma once

#include "base/vector.h"
#include "platform/input/key_code.h"

namespace platform
{

// A single input, from a device or from a test.
struct InputEvent {
    enum class Kind : std::uint8_t {
        PointerMove, // uses position
        PointerDown, // uses number: the button, 0 is the primary one
        PointerUp,
        Wheel, // uses amount: notches, up is positive; a touchpad sends small parts of one
        KeyDown, // uses key; repeated while the key is held
        KeyUp,
        Text, // typed text
        Composition, // unfinished text of an input method
        GamepadAxis, // uses number (the axis) and amount
        Touch, // uses number (the finger) and position; amount is 0 when the finger is lifted
        FocusLost,
        FrameEnd, // delays the following events to the next frame
    };
    Kind kind;
    int number = 0;
    KeyCode key = KeyCode::None;
    float amount = 0;
    base::Vector2 position; // in pixels, y up from the bottom edge of the window
    std::string text;
    bool repeated = false;
};

// Axes of a gamepad, numbered as in InputEvent. Right and up are positive; triggers rest at 0.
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

// How far sticks and triggers are pushed before the game acts.
inline constexpr float stickActsFrom = 0.4f, triggerActsFrom = 0.8f;

// Seconds within which a second click or press belongs to the first.
inline constexpr float doubleClickTime = 0.3f;

}
