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

    // The fingers on a screen that feels them. The first one moves the pointer too.
    struct Touch {
        int finger;
        base::Vector2 position;
        base::Vector2 previous; // in the frame before
    };
    static std::span<const Touch> Touches();

    static bool GetKeyDown(KeyCode key); // went down in this frame; not repeated
    static bool GetKey(KeyCode key);
    static bool GetKeyUp(KeyCode key);
    static bool AnyKeyDown(); // buttons of the pointer too

    // "Mouse ScrollWheel": a tenth for each notch, up is positive. "J_XB360Win_LeftStick_X" and the other axes of
    // gamepads. 0 for unknown names.
    static float GetAxis(base::Symbol name);
    static float GetAxisRaw(base::Symbol name) { return GetAxis(name); }
    // The first one that isn't empty decides how the pad's axes and buttons are called.
    static const std::vector<std::string>& JoystickNames();

    // What happened in this frame, in order: for text fields.
    static std::span<const InputEvent> Events();

    // For whoever brings news: the window, a test, a journey.
    static void Post(InputEvent event);
    static void SetJoystickNames(std::vector<std::string> names);
    static bool IsIdle(); // nothing that was posted waits for a later frame
    static std::size_t Waiting(); // how much does

    // For Application.
    static void BeginFrame();
    static void Reset();
};

}
