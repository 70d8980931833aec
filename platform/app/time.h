#pragma once

#include "base/forward.h"

namespace platform
{

// The clock of the engine's frames, in seconds. A test, a journey or a recorded run steps it by hand.
class Time
{
public:
    static float DeltaTime(); // what the last frame took; always above 0
    static double RealtimeSinceStartup(); // at the beginning of this frame
    static float SmoothDeltaTime();

    // Every frame takes this long from now on, whatever the world's clock says; 0 follows the world again.
    static void SetFixedStep(float seconds);
    static float FixedStep();

    // For Application.
    static void BeginFrame();
    static void Reset();
};

}
