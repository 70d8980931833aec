#pragma once

#include "base/forward.h"

namespace platform
{

// The clock of the engine's frames, in seconds. What time it is in the world says base::Clock.
class Time
{
public:
    static float DeltaTime(); // what the last frame took; always above 0
    static double RealtimeSinceStartup(); // at the beginning of this frame
    static float SmoothDeltaTime();

    // A test, a journey or a recorded run has its own idea of time.
    // Everything goes this much faster than in the world: as many more frames, each as long as ever.
    static void SetSpeed(double factor);
    // Every frame takes this long, whatever the world's clock says, and none waits; 0 follows the world again.
    static void SetFixedStep(float seconds);
    static float FixedStep();
    // base::Clock starts with these milliseconds and goes on with the frames; 0 gives it back to the world.
    static void SetWallClock(std::int64_t start);
    // What follows the world follows this instead; none is the machine's clock.
    struct Source {
        double (*now)();
        void (*sleepUntil)(double seconds);
    };
    static void SetSource(const Source* source);

    // For Application: the next frame; the time of this moment, and letting it pass.
    static void BeginFrame();
    static double Now();
    static void SleepUntil(double seconds);
    static void Reset();
};

}
