// One pass over what runs by the thousand: 10,000 timers, tweens or plain frame callbacks. The baseline adds as many
// numbers.
#include "bench/ten_thousand.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"

using namespace engine;

namespace
{

constexpr int count = 10'000;

// The counter gives every callback a small effect, so a pass measures the calling and hardly any
// work in the callback.
struct Owner : base::Object {
    std::int64_t calls = 0;
    void Call() { ++calls; }
    void Move(float) { ++calls; }
};

template <class Start>
void Passes(benchmark::State& state, Start start)
{
    const auto owner = base::New<Owner>();
    // Holds the Refs that start returns until the function ends; start must return them and not
    // drop them, or nothing here would keep its objects alive during the passes.
    const auto things = start(*owner);
    EnterFrameManager& manager = EnterFrameManager::Instance();
    // One pass outside the timing, so that whatever only the first one has to do stays out of the
    // figure.
    manager.EnterFrame(0.001f, 0.001f);
    for (auto _ : state)
        manager.EnterFrame(0.00001f, 0.00001f);
    // Gives the next benchmark a manager without these entries. The reference above must not be
    // used after this.
    base::AnySingleton::DropAll();
}

void TenThousandTimers(benchmark::State& state)
{
    Passes(state, [](Owner& owner) {
        std::vector<base::Ref<SimpleTimer>> timers;
        // With steps of 0.00001, a length of 1e6 takes 100 billion passes to run out, so all
        // timers stay active throughout.
        for (int i = 0; i < count; ++i)
            timers.push_back(base::New<SimpleTimer>(1e6f, base::Bind<&Owner::Call>(&owner)));
        return timers;
    });
}
BENCHMARK(TenThousandTimers)->Unit(benchmark::kMicrosecond);

void TenThousandTweens(benchmark::State& state)
{
    Passes(state, [](Owner& owner) {
        std::vector<base::Ref<SimpleTween>> tweens;
        for (int i = 0; i < count; ++i)
            tweens.push_back(
                base::New<SimpleTween>(base::Bind<&Owner::Move>(&owner), SimpleTween::QuadEaseOut, 0.f, 100.f, 1e6f));
        return tweens;
    });
}
BENCHMARK(TenThousandTweens)->Unit(benchmark::kMicrosecond);

void TenThousandCallbacks(benchmark::State& state)
{
    Passes(state, [](Owner&) {
        std::vector<base::Ref<Owner>> owners;
        for (int i = 0; i < count; ++i) {
            owners.push_back(base::New<Owner>());
            // Here each callback has an owner of its own, unlike the timers and tweens, which all
            // share the one from Passes.
            EnterFrameManager::Instance().Add(owners.back(), base::Bind<&Owner::Call>(owners.back()));
        }
        return owners;
    });
}
BENCHMARK(TenThousandCallbacks)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
