#pragma once

#include "base/forward.h"

#include <chrono>

namespace engine
{

// Measures durations: call Start and Stop around the code, and LogStatistics from time to time.
// Nothing in the game makes one yet.
class PerfProfiler
{
public:
    PerfProfiler(std::string name, std::size_t maxSamples) : name(std::move(name)), queue(maxSamples) { }

    void Start() { started = Clock::now(); }
    void Stop();
    // Average, shortest and longest in milliseconds.
    void LogStatistics() const;

private:
    using Clock = std::chrono::steady_clock;

    std::string name;
    Clock::time_point started;
    std::vector<Clock::duration> queue; // ring buffer
    std::size_t queueIndex = 0; // next position in the buffer
    bool isQueueFull = false;
};

}
