#include "tests/game/battle/battle_world.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "platform/app/time.h"
#include "platform/app/window.h"
#include "platform/files/files.h"
#include "tests/support/stored_text.h"

using namespace base::literals;
using base::Json;

namespace
{

constexpr std::int32_t seed = 42;
constexpr std::int64_t start = 1'704'110'400'000; // 2024-01-01 12:00 UTC
constexpr int width = 1920, height = 1080;

Json IdOf(const Json& record)
{
    return record.Has("id"_sym) ? record["id"_sym] : record["effect_key_id"_sym];
}

}

BattleWorld::BattleWorld()
    : luck(base::SharedRandom(), base::SeededRandom(seed)),
      engineLuck(base::EngineRandom(), base::SeededRandom(seed))
{
    platform::Time::Reset();
    platform::Time::SetWallClock(start);
    platform::Window::OpenNull(width, height);
    engine::EngineSettings& settings = engine::EngineSettings::Instance();
    settings.ScreenWidth = width;
    settings.ScreenHeight = height;
    root = base::New<engine::Drawable>();
    engine::Drawable::SetRoot(root);
    engine::Drawable::GlobalSettings().FastRenderMode = true;

    const auto tables = platform::ReadFile("tests/game/battle/definitions.json");
    if (tables)
        Define(*tables);
    else
        ADD_FAILURE() << "there are no definitions: tests run in the project's folder";
    MakeGraphics();
}

BattleWorld::~BattleWorld()
{
    platform::Time::Reset();
    platform::Window::Close();
}

void BattleWorld::Run(double seconds, double step)
{
    platform::Time::SetFixedStep(float(step));
    for (std::int64_t passes = std::llround(seconds / step); passes > 0; --passes) {
        platform::Time::BeginFrame();
        engine::RunPass({float(step), float(step), false});
    }
}

double BattleWorld::Now() const
{
    return platform::Time::RealtimeSinceStartup();
}

void BattleWorld::Log(std::string_view what)
{
    std::string time = base::FormatNumber(Now(), "0.00");
    time.insert(0, time.size() < 7 ? 7 - time.size() : 0, ' ');
    log += base::Concat(time, "  ", what, "\n");
}

void BattleWorld::ExpectLog(std::string_view name)
{
    ExpectStored(std::exchange(log, {}), name);
}

void BattleWorld::Define(std::string_view tables)
{
    std::string error;
    const auto added = Json::Parse(tables, &error);
    ASSERT_TRUE(added && added->AsDictionary()) << error;
    for (const auto& [table, records] : *added->AsDictionary()) {
        if (!definitions.Has(table.AsSymbol()))
            definitions.Set(table.AsSymbol(), Json::List());
        Json::List& known = *definitions.AsDictionary()->Find(table)->AsList();
        for (const Json& record : records.Items()) {
            const auto same = std::ranges::find_if(known, [&](const Json& old) { return IdOf(old) == IdOf(record); });
            if (same == known.end())
                known.push_back(record);
            else
                for (const auto& [key, value] : *record.AsDictionary())
                    same->Set(key.AsSymbol(), value);
        }
    }
}

void BattleWorld::LoadDefinitions(std::initializer_list<base::Symbol> tables)
{
    Json wanted;
    for (const base::Symbol table : tables)
        wanted.Set(table, definitions[table]);
    game::OstvarsGameDataSet::Instance().ReadData(tables.size() > 0 ? wanted : definitions, true);
}

const Json& BattleWorld::Definition(base::Symbol table, std::int32_t id) const
{
    for (const Json& record : definitions[table].Items())
        if (IdOf(record) == Json(id))
            return record;
    ADD_FAILURE() << "no " << table.Text() << " " << id;
    static const Json none;
    return none;
}

// Ten frames in each of eight sequences, as figures have them, and nothing to see.
void BattleWorld::MakeGraphics()
{
    engine::GraphicFactory& factory = engine::GraphicFactory::Instance();
    for (const Json& record : definitions["graphic_defines"_sym].Items()) {
        const auto set = base::New<engine::GraphicDefNameSet>(record);
        factory.AddGraphicName(*set);
        engine::GraphicDef& graphic = *factory.GetGraphicDefByName(set->Name);
        for (int sequence = 0; sequence < 8; ++sequence) {
            graphic.Sequences.push_back(base::New<engine::SpriteSequenceDef>());
            for (int frame = 0; frame < 10; ++frame)
                graphic.Sequences.back()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 100, 150}, 1);
        }
        graphic.SetLoaded();
    }
}
