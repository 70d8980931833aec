#pragma once

#include <benchmark/benchmark.h>
#include <vector>

// The baseline of what walks through ten thousand things.
inline void Baseline_AddTenThousand(benchmark::State& state)
{
    const std::vector<double> values(10'000, 1.5);
    double sum = 0;
    for (auto _ : state) {
        for (const double value : values)
            sum += value;
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(Baseline_AddTenThousand)->Unit(benchmark::kMicrosecond);
