// The game's numbers beside those that the processor has. Each figure is a chain, so that nothing is computed ahead.
#include "engine/foundation/quad.h"
#include "engine/foundation/utils_number.h"

#include <benchmark/benchmark.h>

using engine::Quad;

namespace
{

// Each sum is the input of the next, so the loop shows how long one addition takes to deliver its
// result, not how many can overlap.
template <class T>
void Add(benchmark::State& state)
{
    T sum = 1;
    const T more = 1234567.25;
    for (auto _ : state)
        benchmark::DoNotOptimize(sum = sum + more);
}

template <class T>
void Multiply(benchmark::State& state)
{
    T product = 1;
    // So close to 1 that a double starting from 1 needs about 7 billion multiplications to
    // overflow; with 1.1 it would be infinite after some 7,450, and the loop would then time
    // infinities.
    const T factor = 1.0000001;
    for (auto _ : state)
        benchmark::DoNotOptimize(product = product * factor);
}

template <class T>
void Compare(benchmark::State& state)
{
    // As 123.5 < 1e9 holds, every pass picks a again. The outcome never changes, but each
    // comparison still has to wait for the value chosen before it.
    const T a = 123.5, b = 1e9;
    T largest = a;
    for (auto _ : state)
        benchmark::DoNotOptimize(largest = largest < b ? a : b);
}

void Baseline_MultiplyDouble(benchmark::State& state)
{
    Multiply<double>(state);
}
BENCHMARK(Baseline_MultiplyDouble);
BENCHMARK(Add<double>)->Name("AddDouble");
BENCHMARK(Add<long double>)->Name("AddLongDouble");
BENCHMARK(Add<Quad>)->Name("AddQuad");
BENCHMARK(Multiply<long double>)->Name("MultiplyLongDouble");
BENCHMARK(Multiply<Quad>)->Name("MultiplyQuad");
BENCHMARK(Compare<Quad>)->Name("CompareQuad");

void DivideQuad(benchmark::State& state)
{
    // Starting this high leaves room for about 6.9 billion divisions before the value is down to
    // 1.
    Quad value = 1e300;
    for (auto _ : state)
        benchmark::DoNotOptimize(value = value / 1.0000001);
}
BENCHMARK(DivideQuad);

void PowerOfQuad(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(Quad::Pow(1.07, 250));
}
BENCHMARK(PowerOfQuad);

// The interface asks for the same few amounts in every frame; new ones are made.
void KnownAmountAsText(benchmark::State& state)
{
    const Quad amounts[]{1234, 15'000, 1.5e6, 3e70};
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(engine::Utils::FormatBigNumber(amounts[i++ % 4]));
}
BENCHMARK(KnownAmountAsText);

void NewAmountAsText(benchmark::State& state)
{
    // Grows by a hundredth of a percent per pass, 1234567 to 1234690.4567 first, so no pass
    // formats the amount of the one before.
    Quad amount = 1234567;
    for (auto _ : state)
        benchmark::DoNotOptimize(engine::Utils::FormatBigNumber(amount = amount * 1.0001));
}
BENCHMARK(NewAmountAsText);

}

BENCHMARK_MAIN();
