#pragma once

#include "base/forward.h"

namespace base
{

// The wall clock. Tests and recorded runs replace it.
class Clock
{
public:
    // Milliseconds since 1970, UTC.
    static std::int64_t Now() { return now(); }
    static void Set(std::int64_t (*clock)()) { now = clock ? clock : &System; }

    // Offset of the device's local time from UTC, in seconds, at a time given in seconds since 1970.
    static std::int64_t LocalOffset(std::int64_t seconds);

private:
    static std::int64_t System();
    static inline std::int64_t (*now)() = &System;
};

}
