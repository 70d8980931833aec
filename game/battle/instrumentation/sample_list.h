#pragma once

#include "game/names.h"

namespace game
{

// Measured values with their times, in seconds of the owner's clock, the newest last. Old ones are forgotten, but never
// the newest few.
class SampleList
{
public:
    struct Limits {
        double Seconds = 600;
        std::size_t LeastCount = 5;
    };
    struct Sample {
        double Time;
        Quad Value;
    };

    void Add(double time, Quad value, const Limits&);
    void ForgetOld(double time, const Limits&); // Add does it too
    void RollBack(double time, const Limits&); // forgets what came later
    void Clear() { samples.clear(), first = 0; }
    std::size_t Count() const { return samples.size() - first; }
    const Sample& Newest(std::size_t index = 0) const { return samples[samples.size() - 1 - index]; }

    // Over the samples since a time.
    std::size_t CountSince(double since) const;
    Quad SumSince(double since) const;
    Quad AverageSince(double since) const; // 0 without any
    // The average of at most so many samples; of several it leaves out the highest.
    Quad AverageOfNewest(std::size_t count, double since) const;
    // The straight line that fits best, at this time. Up to four samples give their average. Later ones, which a
    // roll-back may leave, don't count.
    std::optional<Quad> TrendAt(double time, double since) const;

    struct Rate {
        double Now;
        double Seconds; // the window
        double Since; // samples before it don't count
        double MaxGap = 10;
        double MinGap = 0.9; // pairs that are closer aren't enough to end the window
    };
    // Each sample stands for what was done until the next. Those in the middle of the window count most.
    Quad PerSecond(const Rate&, Quad fallback) const;

private:
    std::vector<Sample> samples;
    std::size_t first = 0; // earlier samples are dropped, their room is used again
};

}
