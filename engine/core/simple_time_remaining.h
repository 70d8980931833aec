#pragma once

#include "base/clock.h"

namespace engine
{

// Counts down to a time of the wall clock, also while the game is paused or closed.
class SimpleTimeRemaining
{
public:
    explicit SimpleTimeRemaining(std::int32_t seconds = 0) { Init(seconds); }

    void Init(std::int32_t seconds)
    {
        InitialSecondsRemaining = seconds;
        expireTimeMS = base::Clock::Now() + std::int64_t(seconds) * 1000;
    }
    // Starts from another time than now, in milliseconds of the clock.
    void SetBaseTime(std::int64_t moment) { expireTimeMS = moment + std::int64_t(InitialSecondsRemaining) * 1000; }

    std::int32_t TimeRemaining() const { return static_cast<std::int32_t>(std::max<std::int64_t>(0, Left())); }
    void SetTimeRemaining(std::int32_t seconds) { Init(seconds); }
    bool Active() const { return TimeRemaining() > 0; }
    std::int32_t TimeSinceOver() const { return static_cast<std::int32_t>(-std::min<std::int64_t>(0, Left())); }

    std::int32_t InitialSecondsRemaining = 0;

private:
    std::int64_t Left() const { return (expireTimeMS - base::Clock::Now()) / 1000; }

    std::int64_t expireTimeMS = 0;
};

}
