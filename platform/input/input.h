#pragma once

#include "base/symbol.h"
#include "platform/input/input_event.h"

namespace platform
{

// What pointer, keys and gamepads do in this engine frame. The answers hold for the whole frame, however many passes it
// has. A press and a release that come together are spread over two frames, so that neither is missed.
class Input
{
public:
    // Pixels, y up from the bottom edge.
    static base::Vector2 PointerPosition();
    static bool PointerHeld(int button = 0);

    static bool GetKeyDown(KeyCode key); // went down in this frame; not repeated
    static bool GetKey(KeyCode key);
    static bool GetKeyUp(KeyCode key);
    static bool AnyKeyDown(); // buttons of the pointer too

    // "Mouse ScrollWheel": a tenth for each notch, up is positive. "J_XB360Win_LeftStick_X" and the other axes of
    // gamepads. 0 for unknown names.
    static float GetAxis(base::Symbol name);
    static float GetAxisRaw(base::Symbol name) { return GetAxis(name); }
    // The first one that isn't empty decides how the pad's axes and buttons are called.
    static std::vector<std::string> JoystickNames();

    // What happened in this frame, in order: for text fields.
    static std::span<const InputEvent> Events();

    // For whoever brings news: the window, a test, a journey.
    static void Post(InputEvent event);
    static void SetJoystickNames(std::vector<std::string> names);
    static bool IsIdle(); // nothing that was posted waits for a later frame

    // For Application.
    static void BeginFrame();
    static void Reset();
};

// The axes of a gamepad, in the order of the numbers in InputEvent.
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
