#pragma once

#include "base/forward.h"

namespace base
{

// What time it is in the world. A test or a recorded run hands in its own clock.
class Clock
{
public:
    // Milliseconds since the beginning of 1970, UTC: no summer time makes it jump.
    static std::int64_t Now() { return now(); }
    static void Set(std::int64_t (*clock)()) { now = clock ? clock : &System; }

    // How many seconds the device's clocks on the wall are ahead of UTC at a time given in seconds since 1970.
    static std::int64_t LocalOffset(std::int64_t seconds);

private:
    static std::int64_t System();
    static inline std::int64_t (*now)() = &System;
};

}
