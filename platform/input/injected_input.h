#pragma once

#include "platform/input/input_event.h"

namespace platform
{

// Simulates a player's input in tests and journeys, through the same path as real input. Actions are queued, one press
// or release of a kind per frame; Input::IsIdle tells when all are done. Positions are in pixels, y up from the bottom
// edge.
class InjectedInput
{
public:
    static void MoveTo(base::Vector2 position);
    static void Press(int button = 0);
    static void Release(int button = 0);
    static void Click(base::Vector2 position, int button = 0);
    // Presses at `from`, releases at `to`, with this many frames in between.
    static void Drag(base::Vector2 from, base::Vector2 to, int frames);
    static void Wheel(float notches); // up is positive

    static void Press(KeyCode key);
    static void Release(KeyCode key);
    static void Tap(KeyCode key);
    // Sends the keys of the letters where keyboards have them.
    static void Type(std::string_view text);

    static void Axis(PadAxis axis, float amount);

    // Delays the following actions by this many frames.
    static void Wait(int frames);
};

}
