#pragma once

#include "engine/core/gamepad_button.h"
#include "engine/names.h"

namespace engine
{

// The D-pad arrives as LeftStick.
enum class GamepadAxis { None, LeftStick, RightStick, DPad };

// Pushed (and repeats), every frame while held, let go.
enum class GamepadAxisMode { Impulse, Sustain, Release };

// Vectors have y up.
enum class AxisDirection { None, Left, Right, Up, Down };

enum class GamepadDevice { None, Unknown, Xbox360Win, PS4 };

// Priorities of owners. The one with the highest gets the input.
enum class GamepadPriority {
    Default = 0,
    Cinematic = 10,
    Dialog = 20,
    TutorialController = 30,
    SoftReset = 40,
    OverlayerDialog = 50,
    LockOwner = 100,
    OfflineProgressDialog = 200
};

}
