#pragma once

#include "base/symbol.h"
#include "platform/input/input_event.h"

namespace platform
{

// State of pointer, keys and gamepads during an engine frame. If a press and its release arrive together, the release
// is delayed by a frame, so that neither is missed. Typed keys aren't delayed: text fields read them from Events.
class Input
{
public:
    // In pixels, y up from the bottom edge.
    static base::Vector2 PointerPosition();
    static bool PointerHeld(int button = 0);

    // Fingers on a touch screen. The first one also moves the pointer.
    struct Touch {
        int finger;
        base::Vector2 position;
        base::Vector2 previous; // position in the previous frame
    };
    static std::span<const Touch> Touches();

    static bool GetKeyDown(KeyCode key); // pressed in this frame; ignores key repeat
    static bool GetKey(KeyCode key);
    static bool GetKeyUp(KeyCode key);
    static bool AnyKeyDown(); // includes buttons of the pointer
    static bool GamepadUsed(); // in this frame: a button, or a stick that was pushed far enough to act

    // Whole notches turned in this frame, up is positive: for what moves step by step. Parts of a notch add up.
    static int WheelNotches();
    // "Mouse ScrollWheel" gives 0.1 for each notch, up is positive. Also "J_XB360Win_LeftStick_X" and the other gamepad
    // axes. 0 for unknown names.
    static float GetAxis(base::Symbol name);
    static float GetAxisRaw(base::Symbol name) { return GetAxis(name); }
    // The first name that isn't empty decides how axes and buttons of the gamepad are named.
    static const std::vector<std::string>& JoystickNames();

    // Events of this frame in order, for text fields.
    static std::span<const InputEvent> Events();

    // For sources of input: the window, tests, journeys.
    static void Post(InputEvent event);
    static void SetJoystickNames(std::vector<std::string> names);
    static bool IsIdle(); // no posted event waits for a later frame
    // For the window's events: whether a press should be skipped because several of the same button or key wait
    // already. The game would follow a program that clicks faster than frames come for minutes.
    static bool IsFlooded(const InputEvent& press);

    // For Gui: whether keys of the keyboard are typed text.
    static void SetTyping(bool to);

    // For the game's loop: ends what counts once, such as presses and the wheel. Otherwise one press would level a hero
    // in each pass of a frame.
    static void EndPresses();

    // For Application: begins a frame.
    static void BeginFrame();
    static void Reset();
};

}
