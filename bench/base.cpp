// The costs of the code that all other code is written with, a few nanoseconds each. The baseline is a chain of ten
// multiplications.
#include "base/callback.h"
#include "base/dictionary.h"
#include "base/event.h"
#include "base/symbol.h"
#include "base/text.h"

#include <benchmark/benchmark.h>

using namespace base;

namespace
{

// A second base beside Object, to measure a virtual call through an interface.
struct IHit : Interface {
    virtual void BeHit(int damage) = 0;
};

struct Hero : Object, IHit {
    std::int64_t hits = 0;
    void Hit(int damage) { hits += damage; }
    void BeHit(int damage) override { hits += damage; }
};

void Baseline_Multiply(benchmark::State& state)
{
    std::uint64_t value = 3;
    for (auto _ : state) {
        // DoNotOptimize after each multiplication keeps the compiler from folding the ten into
        // one. The value wraps around, which unsigned numbers may.
        for (int i = 0; i < 10; ++i)
            benchmark::DoNotOptimize(value *= 7);
    }
}
BENCHMARK(Baseline_Multiply);

void CopyRef(benchmark::State& state)
{
    const Ref<Hero> hero = New<Hero>();
    for (auto _ : state) {
        // Lives for one round, so the time covers both taking and releasing the reference.
        const Ref<Hero> copy = hero;
        benchmark::DoNotOptimize(copy.Get());
    }
}
BENCHMARK(CopyRef);

void ReadWeak(benchmark::State& state)
{
    std::vector<Ref<Hero>> heroes;
    std::vector<Weak<Hero>> weak;
    // `heroes` keeps the objects alive, so each weak reference still has its target when it is
    // read.
    for (int i = 0; i < 1024; ++i)
        weak.emplace_back(heroes.emplace_back(New<Hero>()));
    std::size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(weak[i++ % 1024].Get());
    }
}
BENCHMARK(ReadWeak);

void CallThroughRef(benchmark::State& state)
{
    const Ref<Hero> hero = New<Hero>();
    const Weak<Hero> weak = hero;
    for (auto _ : state) {
        // The argument chooses the kind of reference; both kinds pay for this branch.
        if (state.range(0))
            weak->hits += 1;
        else
            hero->hits += 1;
        // Makes the compiler write `hits` in each round; otherwise it could add up many rounds at
        // once.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CallThroughRef)->ArgName("weak")->Arg(0)->Arg(1);

void MakeDropSweep(benchmark::State& state)
{
    for (auto _ : state) {
        // The reference is dropped at once, and the sweep belongs to the measured time.
        New<Hero>();
        Object::Sweep();
    }
}
BENCHMARK(MakeDropSweep);

// Takes the list type as a parameter, so both kinds run exactly the same code.
template <template <class> class List>
void Raise(benchmark::State& state)
{
    List<void(int)> list;
    std::vector<Ref<Hero>> heroes;
    // `heroes` holds the listeners for the whole run. With 0 of them, the bare cost of raising is
    // left.
    for (int i = 0; i < state.range(0); ++i)
        list.Add(Bind<&Hero::Hit>(heroes.emplace_back(New<Hero>()).Get()));
    for (auto _ : state)
        list(1);
}
BENCHMARK(Raise<Event>)->Arg(0)->Arg(1)->Arg(10);
BENCHMARK(Raise<ActionList>)->Arg(0)->Arg(1)->Arg(10);

// All heroes of a party listen for a while and leave again in the same order.
void ListenAndLeave(benchmark::State& state)
{
    std::vector<Ref<Hero>> heroes;
    for (int i = 0; i < state.range(0); ++i)
        heroes.push_back(New<Hero>());
    Event<void(int)> event;
    for (auto _ : state) {
        // One round covers all heroes, so divide the time by their number. The large count shows
        // whether the cost per listener grows with the list.
        for (Hero* hero : heroes)
            event.Add(Bind<&Hero::Hit>(hero));
        for (Hero* hero : heroes)
            event.Remove(Bind<&Hero::Hit>(hero));
    }
}
BENCHMARK(ListenAndLeave)->Arg(10)->Arg(5000);

void CallCallback(benchmark::State& state)
{
    const Ref<Hero> hero = New<Hero>();
    // Argument 0 keeps this binding to a method; 1 replaces it by a closure that holds a pointer
    // to the counter, 2 by a method of the interface.
    Callback<void(int)> callback = Bind<&Hero::Hit>(hero);
    if (state.range(0) == 1)
        callback = Bind(hero.Get(), [hits = &hero->hits](int damage) { *hits += damage; });
    if (state.range(0) == 2)
        callback = Bind<&IHit::BeHit>(hero);
    for (auto _ : state)
        callback(1);
}
BENCHMARK(CallCallback)->ArgName("method,closure,interface")->Arg(0)->Arg(1)->Arg(2);

// Made once before main: "hero_damage_0", "hero_damage_7" and so on up to "hero_damage_7161". They
// are plain strings, so that Intern has to look up the text.
const auto names = [] {
    std::array<std::string, 1024> all;
    for (std::size_t i = 0; i < all.size(); ++i)
        all[i] = Concat("hero_damage_", i * 7);
    return all;
}();

void LookUpBySymbol(benchmark::State& state)
{
    Dictionary<Symbol, int> values;
    std::vector<Symbol> symbols;
    // The symbols are made before the timed loop, which leaves only the search in the dictionary.
    for (const std::string& name : names)
        values[symbols.emplace_back(name)] = 1;
    std::size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(values.Find(symbols[i++ % 1024]));
    }
}
BENCHMARK(LookUpBySymbol);

void Intern(benchmark::State& state)
{
    std::size_t i = 0;
    for (auto _ : state) {
        // Symbols are never freed, so at most the first 1024 rounds create any; after that this
        // measures finding an existing one.
        benchmark::DoNotOptimize(Symbol(names[i++ % 1024]));
    }
}
BENCHMARK(Intern);

// A small map, as answers have many of.
void FillDictionary(benchmark::State& state)
{
    for (auto _ : state) {
        // Made and dropped within the round, so its memory counts too.
        Dictionary<int, int> values;
        for (int i = 0; i < state.range(0); ++i)
            values[i] = i;
        benchmark::DoNotOptimize(values.Count());
    }
}
BENCHMARK(FillDictionary)->Arg(4)->Arg(100);

void WalkDictionary(benchmark::State& state)
{
    Dictionary<int, int> values;
    for (int i = 0; i < 100; ++i)
        values[i] = i;
    for (auto _ : state) {
        int sum = 0;
        for (const auto& [key, value] : values)
            sum += value;
        // Keeps the sum in use, without which the walk could be removed altogether.
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(WalkDictionary);

}

BENCHMARK_MAIN();
