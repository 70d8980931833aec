#pragma once

#include "base/forward.h"

#include <chrono>

namespace engine
{

// How long something takes, over its last runs: Start and Stop around it, LogStatistics now and then.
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
    std::vector<Clock::duration> queue; // a ring
    std::size_t queueIndex = 0; // where the next one goes
    bool isQueueFull = false;
};

}
