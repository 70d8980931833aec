// What the main thread does with 50 MB of definitions that a worker has parsed: half of them texts, the rest attacks
// and heroes. The baseline counts their characters.
#include "base/text.h"
#include "game/defs/ostvars_game_data_set.h"

#include <benchmark/benchmark.h>

namespace
{

using base::Concat;

void AddTable(std::string& all, std::string_view name, std::size_t size, std::string (*record)(int id))
{
    all += Concat(all.empty() ? "{\"" : ",\"", name, "\":[");
    const std::size_t end = all.size() + size;
    for (int id = 1; all.size() < end; ++id)
        all.append(id > 1 ? "," : "").append(record(id));
    all += "]";
}

const std::string& Text()
{
    static const std::string text = [] {
        std::string all;
        AddTable(all, "text_defines", 25'000'000, [](int id) {
            return Concat(R"({"id":)", id, R"(,"key":"text_)", id % 20'000,
                R"(","contents":"Defeat the monsters of the marsh before the tide comes in."})");
        });
        AddTable(all, "attack_defines", 15'000'000, [](int id) {
            return Concat(R"({"id":)", id, R"(,"name":"Ember Dart","description":"Throws a dart at a random enemy.",)",
                R"("target":"random","cooldown":3,"damage_types":["ranged"],"tags":["ranged"],"animations":[{)",
                R"("type":"ranged_attack","shoot_frame":4,"end_frame":8,"projectile":"generic",)",
                R"("projectile_details":{"projectile_graphic_id":20301,"projectile_speed":1200}}]})");
        });
        AddTable(all, "hero_defines", 10'000'000, [](int id) {
            return Concat(R"({"id":)", id, R"(,"name":"Hedda Brack","seat_id":1,"base_cost":5,"base_damage":"1.5e3",)",
                R"("cost_curves":{"1":1.07},"character_sheet_details":{"full_name":"Hedda Brack","race":"Human",)",
                R"("ability_scores":{"str":16,"dex":10}},"properties":{"animation_frames":{"idle":0},"eye_height":115}})");
        });
        return all + "}";
    }();
    return text;
}

void ReadDefinitions(benchmark::State& state)
{
    const base::Json definitions = base::Json::Parse(Text()).value();
    for (auto _ : state) {
        game::OstvarsGameDataSet::Instance().ReadData(definitions, true);
        state.PauseTiming();
        base::AnySingleton::DropAll();
        base::Object::Sweep();
        state.ResumeTiming();
    }
}
BENCHMARK(ReadDefinitions)->Unit(benchmark::kMillisecond)->MinTime(2);

void Baseline_CountCharacters(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(base::CountUnits(Text()));
}
BENCHMARK(Baseline_CountCharacters)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
