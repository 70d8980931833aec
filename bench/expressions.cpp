// Conditions and formulas of the definitions, compiled once and evaluated in every pass. The baseline computes the same
// in C++, from values that it looks up by name.
#include "engine/foundation/mini_eval.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace base::literals;

namespace
{

struct Hero : base::Object {
    MiniValue HasTag(MiniParamList list) { return list.GetStringAt(0) == "human"_sym; }
};

MiniContext& Context()
{
    static MiniContext context;
    context.Write("level"_sym, 120);
    context.Write("stacks"_sym, 7);
    return context;
}

void Evaluate(benchmark::State& state, const char* text)
{
    const base::Ref<Hero> hero = base::New<Hero>();
    Context().Write("HasTag"_sym, base::Bind<&Hero::HasTag>(hero));
    const base::Ref<MiniExpr> expr = MiniEval::Compile(text);
    const MiniContext& context = Context();
    for (auto _ : state)
        benchmark::DoNotOptimize(static_cast<double>(expr->Invoke(context)));
}
BENCHMARK_CAPTURE(Evaluate, formula, "min(100 * (1 + stacks), 5000) + level / 2");
BENCHMARK_CAPTURE(Evaluate, condition, "level >= 50 && stacks != 3");
BENCHMARK_CAPTURE(Evaluate, function, "HasTag(`human`) || level > 50");

void WithABinder(benchmark::State& state)
{
    const base::Ref<MiniExpr> expr = MiniEval::Compile("min(100 * (1 + stacks), 5000) + level / 2");
    for (auto _ : state)
        benchmark::DoNotOptimize(expr->InvokeWithPooledContext(
            [](MiniContext& context, base::Symbol id) { context.Write(id, id == "level"_sym ? 120 : 7); }));
}
BENCHMARK(WithABinder);

void Compile(benchmark::State& state)
{
    for (auto _ : state)
        MiniEval::Delete(MiniEval::Compile("min(100 * (1 + stacks), 5000) + level / 2"));
}
BENCHMARK(Compile);

void FindCompiled(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(MiniEval::Compile("min(100 * (1 + stacks), 5000) + level / 2"));
}
BENCHMARK(FindCompiled);

void Baseline_FormulaInCpp(benchmark::State& state)
{
    const MiniContext& context = Context();
    for (auto _ : state) {
        const double stacks = static_cast<double>(*context.FindField("stacks"_sym));
        const double level = static_cast<double>(*context.FindField("level"_sym));
        benchmark::DoNotOptimize(std::min(100 * (1 + stacks), 5000.0) + level / 2);
    }
}
BENCHMARK(Baseline_FormulaInCpp);

}

BENCHMARK_MAIN();
