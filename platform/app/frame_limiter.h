#pragma once

namespace platform
{

// Keeps the beat of the frames: one that was late doesn't shift those after it, unless it missed a whole one.
class FrameLimiter
{
public:
    // When the next frame begins, if this one's work was done `now`, both in seconds. Not in the future: at once.
    double NextFrame(double now, int frameRate);

private:
    double next = 0;
};

}
