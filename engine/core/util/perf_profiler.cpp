/*
 * Keeps the latest durations in a ring buffer and logs a summary of them. A sample is the time
 * since the last Start, so Start has to come before Stop.
 */
#include "engine/core/util/perf_profiler.h"

#include "base/log.h"
#include "base/text.h"

#include <numeric>

namespace engine
{

void PerfProfiler::Stop()
{
    if (queue.empty())
        return;
    queue[queueIndex] = Clock::now() - started;
    queueIndex = (queueIndex + 1) % queue.size();
    // With three slots, the third sample moves the index back to 0; from then on all slots count,
    // and the oldest is overwritten.
    isQueueFull |= queueIndex == 0;
}

void PerfProfiler::LogStatistics() const
{
    // Before the first wrap, only the slots below the index hold samples.
    const std::span<const Clock::duration> samples(queue.data(), isQueueFull ? queue.size() : queueIndex);
    const auto [least, most] = samples.empty() ? std::pair<Clock::duration, Clock::duration>()
                                               : std::pair(*std::min_element(samples.begin(), samples.end()),
                                                     *std::max_element(samples.begin(), samples.end()));
    const Clock::duration sum = std::accumulate(samples.begin(), samples.end(), Clock::duration());
    const auto milliseconds
        = [](Clock::duration time) { return std::chrono::duration_cast<std::chrono::milliseconds>(time).count(); };
    // Without samples the sum is zero, and dividing by their number must be avoided.
    const auto average = samples.empty() ? sum : sum / static_cast<std::int64_t>(samples.size());
    base::Log::Info(base::Concat("PerfProfiler: ", name, " -> [avg:", milliseconds(average),
        "ms][min:", milliseconds(least), "ms][max:", milliseconds(most), "ms][len:", queue.size(), "]"));
}

}
