#pragma once

#include "base/forward.h"

#include <chrono>

namespace playserver
{

// A limit for the lines that go into the log in a minute. The first line after a pause says how many were left out.
struct LineLimit {
    const int most = 1;
    std::optional<std::chrono::steady_clock::time_point> since{};
    int written = 0;
    std::int64_t leftOut = 0;

    bool Admits(std::string& line);
};

}
