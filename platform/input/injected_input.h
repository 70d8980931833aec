#pragma once

#include "platform/input/input_event.h"

namespace platform
{

// Plays the game's user in tests and journeys: what it does reaches the game like the real pointer's and keys' doings.
// Everything waits for its turn, one press or release of a kind in a frame; Input::IsIdle tells when all is done.
// Positions are in pixels, y up from the bottom edge.
class InjectedInput
{
public:
    static void MoveTo(base::Vector2 position);
    static void Press(int button = 0);
    static void Release(int button = 0);
    static void Click(base::Vector2 position, int button = 0);
    // Pressed at the first place, released at the other, with this many frames between.
    static void Drag(base::Vector2 from, base::Vector2 to, int frames);
    static void Wheel(float notches); // up is positive

    static void Press(KeyCode key);
    static void Release(KeyCode key);
    static void Tap(KeyCode key);
    // With the keys of its letters, as far as keyboards have them.
    static void Type(std::string_view text);

    static void Axis(PadAxis axis, float amount);

    // What comes next waits so many frames longer.
    static void Wait(int frames);
};

}
