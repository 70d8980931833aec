/*
 * Keeps a series of timed measurements and derives sums, averages, a trend and a smoothed rate
 * from it. Samples enter at the back through Add, which also drops outdated ones at the front,
 * while RollBack takes the latest away again. The statistics walk back from the newest sample and
 * stop at the first that is too old, so they rely on times being added in ascending order.
 */
#include "game/battle/instrumentation/sample_list.h"

namespace game
{

void SampleList::Add(double time, Quad value, const Limits& limits)
{
    samples.push_back({time, value});
    ForgetOld(time, limits);
}

void SampleList::ForgetOld(double time, const Limits& limits)
{
    while (Count() > limits.LeastCount && time - samples[first].Time > limits.Seconds)
        ++first;
    // Dropping only moves `first`; the vector is compacted once more than 64 samples are dropped
    // and they fill over half of it, which spreads the cost of moving the rest. With 65 dropped, a
    // vector of 129 is compacted, one of 130 isn't yet.
    if (first > 64 && first > samples.size() / 2) {
        samples.erase(samples.begin(), samples.begin() + static_cast<std::ptrdiff_t>(first));
        first = 0;
    }
}

void SampleList::RollBack(double time, const Limits& limits)
{
    // The newest LeastCount samples stay even if they are later than `time`, so readers may meet
    // samples from the future.
    while (Count() > limits.LeastCount && Newest().Time > time)
        samples.pop_back();
}

std::size_t SampleList::CountSince(double since) const
{
    std::size_t count = 0;
    while (count < Count() && Newest(count).Time >= since)
        ++count;
    return count;
}

Quad SampleList::SumSince(double since) const
{
    Quad sum = 0;
    for (std::size_t i = CountSince(since); i-- > 0;)
        sum += Newest(i).Value;
    return sum;
}

Quad SampleList::AverageSince(double since) const
{
    const std::size_t count = CountSince(since);
    return count > 0 ? SumSince(since) / std::uint64_t(count) : 0;
}

Quad SampleList::AverageOfNewest(std::size_t count, double since) const
{
    count = std::min(count, CountSince(since));
    if (count == 0)
        return 0;
    if (count == 1)
        return Newest().Value;
    Quad sum = 0, highest = 0;
    // Values 2, 4 and 12 give (18 - 12) / 2 = 3, so a single outlier doesn't lift the result.
    for (std::size_t i = 0; i < count; ++i) {
        sum += Newest(i).Value;
        highest = Quad::Max(highest, Newest(i).Value);
    }
    return (sum - highest) / std::uint64_t(count - 1);
}

std::optional<Quad> SampleList::TrendAt(double time, double since) const
{
    const auto each = [&](auto use) {
        for (std::size_t i = CountSince(since); i-- > 0;)
            if (Newest(i).Time <= time)
                use(Newest(i));
    };
    std::uint64_t count = 0;
    Quad mean = 0;
    double meanTime = 0;
    each([&](const Sample& sample) {
        ++count;
        mean += sample.Value;
        meanTime += sample.Time;
    });
    if (count == 0)
        return {};
    mean /= count;
    if (count <= 4)
        return mean;
    // Times are counted from their mean, so that large ones don't cost accuracy.
    meanTime /= double(count);
    Quad together = 0;
    double spread = 0;
    // Least squares: the slope is together / spread. Values 1 to 5 at times 0 to 4 have the mean 3
    // at time 2 and the slope 10 / 10, so the trend at time 6 is 7.
    each([&](const Sample& sample) {
        const double distance = sample.Time - meanTime;
        together += (sample.Value - mean) * distance;
        spread += distance * distance;
    });
    return spread > 0 ? mean + together / spread * (time - meanTime) : mean;
}

Quad SampleList::PerSecond(const Rate& rate, Quad fallback) const
{
    if (Count() == 1)
        return Newest().Value / rate.MaxGap;
    // The gap is capped, so a long idle stretch doesn't water down the rate.
    const auto gapAfter
        = [&](std::size_t older) { return std::min(rate.MaxGap, Newest(older - 1).Time - Newest(older).Time); };
    // Pairs of neighbours, from the newest back; `oldest` is the last one's older sample.
    double total = 0;
    std::int32_t wideGaps = 0;
    std::size_t oldest = 0;
    while (oldest + 1 < Count()) {
        const double time = Newest(oldest + 1).Time;
        // Until two gaps wider than MinGap are collected, older samples are taken in whatever the
        // window and Since say.
        if (wideGaps >= 2 && (rate.Now - time > rate.Seconds || time < rate.Since))
            break;
        const double gap = gapAfter(++oldest);
        total += gap;
        wideGaps += gap > rate.MinGap;
    }
    if (total <= 0)
        return fallback;
    double passed = 0, weights = 0;
    Quad sum = 0;
    // The newest sample is left out, since how long it stands for isn't known yet.
    for (std::size_t i = 1; i <= oldest; ++i) {
        const double gap = gapAfter(i);
        passed += gap;
        const double place = passed / total;
        const double t = place < 0.5 ? 2 * place : 2 - 2 * place;
        // An S-curve that rises from the newest pair to 1 in the middle and falls to 0 at the
        // oldest: place 0.25 weighs 0.5, place 1 weighs 0. A lone pair therefore has no weight,
        // and the fallback is returned.
        const double weight = t < 0.5 ? 4 * t * t * t : 1 + 4 * (t - 1) * (t - 1) * (t - 1);
        sum += Newest(i).Value * weight;
        weights += gap * weight;
    }
    return weights > 0 ? sum / weights : fallback;
}

}
