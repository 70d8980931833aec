// Reading and writing definitions: 50 MB of records like those that the server sends. The baseline counts their
// characters.
#include "base/json.h"
#include "base/text.h"

#include <benchmark/benchmark.h>

namespace
{

const std::string& Definitions()
{
    static const std::string text = [] {
        std::string all = "{\"upgrade_defines\":[";
        for (int id = 1; all.size() < 50'000'000; ++id)
            all += base::Concat(id > 1 ? "," : "", "{\"id\":", id, ",\"hero_id\":", id % 150,
                ",\"required_level\":", id % 1000, ",\"name\":\"Iron Grip ", id,
                "\",\"effect\":\"hero_dps_multiplier_mult,100\",\"tags\":[\"dps\",\"melee\"],\"properties\":{\"cost\":"
                "\"1.5e",
                id % 300, "\",\"scale\":1.25,\"shown\":true}}");
        return all + "]}";
    }();
    return text;
}

void ReadDefinitions(benchmark::State& state)
{
    const std::string& text = Definitions();
    for (auto _ : state)
        benchmark::DoNotOptimize(base::Json::Parse(text));
}
BENCHMARK(ReadDefinitions)->Unit(benchmark::kMillisecond)->MinTime(2);

void WriteDefinitions(benchmark::State& state)
{
    const auto definitions = base::Json::Parse(Definitions());
    for (auto _ : state)
        benchmark::DoNotOptimize(definitions->Write());
}
BENCHMARK(WriteDefinitions)->Unit(benchmark::kMillisecond);

void Baseline_CountCharacters(benchmark::State& state)
{
    const std::string& text = Definitions();
    for (auto _ : state)
        benchmark::DoNotOptimize(base::CountUnits(text));
}
BENCHMARK(Baseline_CountCharacters)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
