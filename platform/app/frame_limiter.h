#pragma once

namespace platform
{

// Keeps frames at a steady rate: a late frame doesn't delay the following ones, unless a whole frame was missed.
class FrameLimiter
{
public:
    // Time at which the next frame begins, if this one was finished at `now`, both in seconds. A time in the past means
    // at once.
    double NextFrame(double now, int frameRate);

private:
    double next = 0;
};

}
