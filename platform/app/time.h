#pragma once

#include "base/forward.h"

namespace platform
{

// The clock of the frames, in seconds. base::Clock tells the date and time.
class Time
{
public:
    static float DeltaTime(); // duration of the last frame; always above 0
    static double RealtimeSinceStartup(); // at the beginning of this frame
    static float SmoothDeltaTime();

    // For tests, journeys and recorded runs. Time runs `factor` times faster: by more frames, not by longer ones.
    static void SetSpeed(double factor);
    // Gives every frame this duration and doesn't wait between frames. 0 returns to real time.
    static void SetFixedStep(float seconds);
    static float FixedStep();
    // Starts base::Clock at these milliseconds and advances it with the frames. 0 returns to real time.
    static void SetWallClock(std::int64_t start);
    // Replaces the machine's clock; null restores it.
    struct Source {
        double (*now)();
        void (*sleepUntil)(double seconds);
    };
    static void SetSource(const Source* source);

    // For Application: begins a frame, reads the clock, waits.
    static void BeginFrame();
    static double Now();
    static void SleepUntil(double seconds);
    static void Reset();
};

}
