/*
 * Counts each deadline from the one before and not from `now`, so that small delays don't add up.
 */
#include "platform/app/frame_limiter.h"

namespace platform
{

double FrameLimiter::NextFrame(double now, int frameRate)
{
    if (frameRate <= 0)
        return next = now;
    const double step = 1.0 / frameRate;
    next += step;
    // At 50 frames per second with `next` at 1.00, a `now` of 1.01 keeps 1.00, but 1.03 starts
    // again from 1.03.
    if (next + step < now)
        next = now;
    return next;
}

}
