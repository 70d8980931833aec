#pragma once

#include "base/forward.h"

namespace playserver
{

// Unix time in seconds, as this server sees it.
class Clock
{
public:
    explicit Clock(std::optional<std::int64_t> stopped = std::nullopt) : stopped(stopped) { }

    std::int64_t Now() const;
    // From now on the clock stands still at this time.
    void Stop(std::int64_t at) { stopped = at; }

private:
    std::optional<std::int64_t> stopped;
};

}
