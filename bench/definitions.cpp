// From the file on the disk to definitions that are ready: 50 MB of them. Workers read the text, then the main thread
// makes the definitions. The records are those of the demo, over and over, in the numbers that a game has after some
// years. The baseline counts their characters.
#include "base/text.h"
#include "engine/data/definitions_cache.h"
#include "game/defs/ostvars_game_data_set.h"
#include "platform/files/files.h"

#include <benchmark/benchmark.h>
#include <filesystem>

namespace
{

using base::Concat;
using base::Json;
using namespace base::literals;

struct Table {
    std::string_view name;
    int records;
};

// The other tables of the demo come once.
constexpr Table manyRecords[] = {{"text", 60'000}, {"graphic", 50'000}, {"upgrade", 40'000}, {"adventure_area", 40'000},
    {"effect", 30'000}, {"loot", 30'000}, {"monster", 12'000}, {"attack", 10'000}, {"buff", 8'000},
    {"hero_skin", 5'000}, {"premium_item", 4'000}, {"adventure", 4'000}, {"chest_type", 3'000}, {"hero_feat", 3'000},
    {"background", 3'000}, {"quest", 3'000}, {"effect_key", 2'000}, {"hero", 250}};

Json Repeated(std::string_view table, const Json& demo, int count)
{
    constexpr int apart = 1'000'000;
    const int size = static_cast<int>(demo.Items().size());
    Json all = Json::List();
    for (int i = 0; i < count; ++i) {
        Json record = demo.Items()[i % size];
        const int round = i / size;
        const base::Symbol id = record.Has("effect_key_id"_sym) ? "effect_key_id"_sym : "id"_sym;
        record.Set(id, record.Read(id, 0) + round * apart);
        // Heroes and areas belong together in groups, as they do in the demo.
        for (const auto& [key, groups] : {std::pair("hero_id"_sym, 20), std::pair("area_set_id"_sym, 190)})
            if (record.Has(key))
                record.Set(key, record.Read(key, 0) + round % groups * apart);
        if (round > 0 && record.Has("key"_sym))
            record.Set("key"_sym, Concat(record.Read("key"_sym, std::string()), "_", round));
        if (round > 0 && table == "text")
            record.Set(
                "contents"_sym, Concat("Defeat the monsters of marsh ", i, " before the tide comes in, or swim."));
        if (round > 0 && table == "graphic")
            record.Set("graphic"_sym, Concat(record.Read("graphic"_sym, std::string()), round));
        all.Append(std::move(record));
    }
    return all;
}

const std::string& Text()
{
    static const std::string text = [] {
        Json tables;
        for (const auto& file : std::filesystem::directory_iterator("content/tables")) {
            if (file.path().extension() != ".json")
                continue;
            const std::string name = file.path().stem().string();
            Json records = Json::Parse(platform::ReadFile(file.path().string()).value()).value();
            const auto many = std::ranges::find(manyRecords, name, &Table::name);
            if (many != std::end(manyRecords))
                records = Repeated(name, records, many->records);
            tables.Set(name + "_defines", std::move(records));
        }
        return tables.Write();
    }();
    return text;
}

class File
{
public:
    File() { platform::WriteFile(path, Text()); }
    ~File() { std::filesystem::remove(path); }
    const std::string path = (std::filesystem::temp_directory_path() / "ostvars_bench_definitions.json").string();
};

void DropDefinitions(benchmark::State& state, auto... alsoDrop)
{
    state.PauseTiming();
    (alsoDrop(), ...);
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    state.ResumeTiming();
}

void LoadDefinitions(benchmark::State& state)
{
    const File file;
    for (auto _ : state) {
        auto cache = std::make_optional(engine::DefinitionsCache::Read(file.path));
        game::OstvarsGameDataSet::Instance().ReadData(cache->Tables(), true);
        DropDefinitions(state, [&] { cache.reset(); }); // in the game a worker does it
    }
    state.SetLabel(Concat(Text().size() / 1'000'000, " MB"));
}
BENCHMARK(LoadDefinitions)->Name("AtTheStart")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
BENCHMARK(LoadDefinitions)->Name("Again")->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

void OnWorkers(benchmark::State& state)
{
    const File file;
    for (auto _ : state) {
        auto cache = std::make_optional(engine::DefinitionsCache::Read(file.path));
        state.PauseTiming();
        cache.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(OnWorkers)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(1);

void OnTheMainThread(benchmark::State& state)
{
    const Json definitions = Json::Parse(Text()).value();
    for (auto _ : state) {
        game::OstvarsGameDataSet::Instance().ReadData(definitions, true);
        DropDefinitions(state);
    }
}
BENCHMARK(OnTheMainThread)->Unit(benchmark::kMillisecond)->MinTime(2);

void Baseline_CountCharacters(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(base::CountUnits(Text()));
}
BENCHMARK(Baseline_CountCharacters)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
