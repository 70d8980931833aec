// Reading definitions: 50 MB of records like those that the server sends. The baseline copies the same bytes.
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
    for (auto _ : state)
        benchmark::DoNotOptimize(base::Json::Parse(Definitions()));
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Definitions().size()));
}
BENCHMARK(ReadDefinitions)->Unit(benchmark::kMillisecond);

void Baseline_CopyThem(benchmark::State& state)
{
    for (auto _ : state) {
        std::string copy = Definitions();
        benchmark::DoNotOptimize(copy.data());
    }
}
BENCHMARK(Baseline_CopyThem)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
