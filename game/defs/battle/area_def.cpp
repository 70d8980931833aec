/*
 * Turns the JSON record of an area into what a battle needs, and makes separate copies for single
 * levels. ReadData stores the plain fields and the raw Properties, then runs ReadProperties and
 * ReadLevelProperties, the latter without overrides. ForLevel copies the definition and runs the
 * same two steps on the copy, this time with the overrides of that level. Backgrounds and
 * cinematics are looked up by number in OstvarsGameDataSet when asked for, as is the quest unless
 * one has been set. Tags are collected on demand and kept until tagsKnown is cleared.
 */
#include "game/defs/battle/area_def.h"

#include "game/defs/battle/background_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/visuals/background/background_effect_region.h"

namespace game
{

namespace
{

// Copies the entries into a dictionary of its own, which is empty when the key is missing.
Dictionary<std::int32_t, Json> ByNumber(const Json& data, Symbol key)
{
    Dictionary<std::int32_t, Json> found;
    if (data.Has(key))
        for (const auto& [number, value] : SafeRead::DictIntDictStrObj(data, key))
            found[number] = *value;
    return found;
}

}

void AreaDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("background_id"_sym, backgroundID);
    read("icon_graphic_id"_sym, IconGraphic);
    read("monsters"_sym, Monsters);
    read("area_set_id"_sym, AreaSetID);
    read("quest_id"_sym, QuestID);
    read("cinematics_id"_sym, CinematicID);
    read("map_id"_sym, MapID);
    // Cleared first, so that a record without waves leaves none from an earlier read.
    Bosses.clear();
    if (record.Has("waves"_sym))
        Bosses = SafeRead::ListListInt(record, "waves"_sym);
    // Empty waves would count in HasBossWaves and NumBossWaves. With them dropped, [[7], [], [8,
    // 9]] gives two waves.
    std::erase_if(Bosses, [](const std::vector<std::int32_t>& wave) { return wave.empty(); });
    read("properties"_sym, Properties);
    // Has to follow the reading of Properties, which holds these overrides.
    levelProperties = ByNumber(Properties, "level_specific_properties"_sym);
    // Emptied before ReadProperties, so that nothing of an earlier record can remain where the new
    // one lacks a key.
    MonsterSpawners = MonsterGenerators = StaticMonsters = DoodadInfo = {};
    AreaEffects.clear();
    ActiveGameChanges.clear();
    ReadProperties();
    // Without overrides, each value comes from Properties or from its default.
    ReadLevelProperties({});
}

// Leaves this definition as it is and hands out a new one, which a caller may change without
// touching the area itself. The overrides have to be read last, since they take precedence over
// the area's properties.
Ref<AreaDef> AreaDef::ForLevel(std::int32_t level) const
{
    const auto own = New<AreaDef>(*this);
    own->ReadProperties();
    own->ReadLevelProperties(levelProperties.Get(level));
    return own;
}

void AreaDef::ReadProperties()
{
    const FieldReader read(Properties);
    read("monster_spawners"_sym, MonsterSpawners);
    read("monster_generators"_sym, MonsterGenerators);
    read("static_monsters"_sym, StaticMonsters);
    read("doodad_info"_sym, DoodadInfo);
    AreaMonsterProperties = ByNumber(Properties, "area_monster_properties"_sym);
    // Needs StaticMonsters, so it must come after that has been read. An area with static monsters
    // never flags its last wave, whatever the property says.
    FlagLastBossWaveAsBosses = !SafeRead::Bool(Properties, "no_bosses_in_waves"_sym) && StaticMonsters.IsNothing();
    read("spawn_bosses_on_repeat"_sym, SpawnBossesOnRepeat);
    read("respawn_boss_with_static_monsters_remaining"_sym, RespawnBossWithStaticMonstersRemaining);

    read("area_effects"_sym, AreaEffects);
    read("active_game_changes"_sym, ActiveGameChanges);
    read("kill_all_event"_sym, KillAllEvent);
    // The current value serves as the default here and in the next line, so a missing key changes
    // nothing.
    RetreatWhenPartyWipes = SafeRead::Bool(Properties, "retreat_when_party_wipes"_sym, RetreatWhenPartyWipes);
    ShowAreaClearedBanner = SafeRead::Bool(Properties, "show_area_cleared_banner"_sym, ShowAreaClearedBanner);
    HelperDisplay = Properties["helper_display"_sym];

    read("spawn_area_start"_sym, spawnAreaStart);
    read("spawn_area_end"_sym, spawnAreaEnd);
    read("is_fixed"_sym, isFixed);
    read("weather_details"_sym, WeatherProperties);
    // In a copy made by ForLevel this list already holds the area's regions; without clearing,
    // each would be there twice.
    regions.clear();
    for (const Json& region : SafeRead::ListObject(Properties, "regions"_sym))
        regions.push_back(New<BackgroundEffectRegionDef>(region));

    // Reset for the same reason: if no background is found for the number, no overlay may be left
    // over.
    overlay = nullptr;
    const Json& extra = Properties["extra_background"_sym];
    const std::int32_t id = SafeRead::Int(extra, "background_id"_sym);
    if (const BackgroundDef* scenery = OstvarsGameDataSet::Instance().GetBackgroundDefByID(id)) {
        // Works on a copy, because the fade values belong to this area. Written to the shared
        // definition, they would show up in other areas with the same background.
        overlay = New<BackgroundDef>(*scenery);
        overlay->MinOverlayAlpha = SafeRead::Float(extra, "min_alpha"_sym);
        overlay->MaxOverlayAlpha = SafeRead::Float(extra, "max_alpha"_sym);
        overlay->TransitionTime = SafeRead::Float(extra, "transition_time"_sym);
        overlay->FadedTime = SafeRead::Float(extra, "faded_time"_sym);
        overlay->UnfadedTime = SafeRead::Float(extra, "unfaded_time"_sym);
    }
}

// Properties of an area that a level may override.
void AreaDef::ReadLevelProperties(const Json& level)
{
    // Chooses the source for each key by itself. A level that has only "max_spawns" still takes
    // "min_spawns" from the area, and the default counts only if neither has the key. The return
    // type is spelled out so that a reference comes back and no Json is copied.
    const auto from = [&](Symbol key) -> const Json& { return level.Has(key) ? level : Properties; };
    const auto word = [&](Symbol key) { return SafeRead::GetSymbol(from(key), key); };
    BaseSpawnTime = SafeRead::Double(from("spawn_time"_sym), "spawn_time"_sym, 5);
    MinSpawns = SafeRead::Count(from("min_spawns"_sym), "min_spawns"_sym, 1);
    MaxSpawns = SafeRead::Count(from("max_spawns"_sym), "max_spawns"_sym, 4);
    MonsterDamageMultiplier
        = SafeRead::Double(from("monster_damage_multiplier"_sym), "monster_damage_multiplier"_sym, 1);
    TimeOfDay = GetTimeFromString(word("time"_sym));
    // The word is kept beside the enum value because Tags adds the word itself.
    weatherWord = word("weather"_sym);
    Weather = GetWeatherFromString(weatherWord);
    // The tags include the weather word, and a copy may have taken over a finished set from its
    // original, so they must be collected again.
    tagsKnown = false;
}

// Takes over a chosen part only. The quest, the cinematic, the spawn counts, the static monsters,
// the regions and the overlay stay as they were here. Properties is copied but not read again, so
// a field not listed does not follow it.
void AreaDef::CopyFrom(const AreaDef& other)
{
    ID = other.ID;
    Name = other.Name;
    IconGraphic = other.IconGraphic;
    backgroundID = other.backgroundID;
    AreaSetID = other.AreaSetID;
    MapID = other.MapID;
    Bosses = other.Bosses;
    Monsters = other.Monsters;
    BaseSpawnTime = other.BaseSpawnTime;
    Weather = other.Weather;
    weatherWord = other.weatherWord;
    TimeOfDay = other.TimeOfDay;
    MonsterDamageMultiplier = other.MonsterDamageMultiplier;
    levelProperties = other.levelProperties;
    Properties = other.Properties;
    FlagLastBossWaveAsBosses = other.FlagLastBossWaveAsBosses;
    isFixed = other.isFixed;
    tagsKnown = false;
}

CinematicDef* AreaDef::GetCinematicDef() const
{
    return OstvarsGameDataSet::Instance().GetCinematicDefByID(CinematicID);
}

// A quest given through SetQuestDef goes before the one that QuestID names; setting null brings
// back the lookup.
QuestDef* AreaDef::GetQuestDef() const
{
    return quest ? quest.Get() : OstvarsGameDataSet::Instance().GetQuestDefByID(QuestID);
}

void AreaDef::SetQuestDef(Ref<QuestDef> to)
{
    quest = std::move(to);
}

// Joins the area's own tags, its weather word and the tags of its background. The set is built at
// the first call and then reused, so a later change to Properties shows only after tagsKnown has
// been cleared. The reference points to a member whose content changes when the set is rebuilt.
const Set<Symbol>& AreaDef::Tags() const
{
    if (tagsKnown)
        return tags;
    tags = SafeRead::SymbolSet(Properties, "area_tags"_sym);
    if (!weatherWord.IsEmpty())
        tags.Add(weatherWord);
    if (const BackgroundDef* background = GetBackgroundDef())
        for (const Symbol tag : background->Tags)
            tags.Add(tag);
    tagsKnown = true;
    return tags;
}

BackgroundDef* AreaDef::GetBackgroundDef() const
{
    return OstvarsGameDataSet::Instance().GetBackgroundDefByID(backgroundID);
}

float AreaDef::SpawnAreaStart() const
{
    const BackgroundDef* background = GetBackgroundDef();
    // An own value of 0 counts as well, as the optional tells it from a missing one. With neither
    // an own value nor a background, the area runs from 0 here to 1 in SpawnAreaEnd.
    return spawnAreaStart.value_or(background ? background->SpawnAreaStart : 0);
}

float AreaDef::SpawnAreaEnd() const
{
    const BackgroundDef* background = GetBackgroundDef();
    return spawnAreaEnd.value_or(background ? background->SpawnAreaEnd : 1);
}

bool AreaDef::IsFixed() const
{
    const BackgroundDef* background = GetBackgroundDef();
    // An area can set this to false and so overrule a fixed background.
    return isFixed.value_or(background && background->IsFixed);
}

// Lists the background's regions first, then the area's own. The pointers own nothing: they hold
// as long as the background and this definition keep their regions.
std::vector<BackgroundEffectRegionDef*> AreaDef::EffectRegions() const
{
    std::vector<BackgroundEffectRegionDef*> all;
    if (const BackgroundDef* background = GetBackgroundDef())
        all.assign(background->EffectRegions.begin(), background->EffectRegions.end());
    all.insert(all.end(), regions.begin(), regions.end());
    return all;
}

const Dictionary<Symbol, WeatherType>& AreaDef::WeatherTable()
{
    // Built once, at the first call, and shared by later ones.
    static const Dictionary<Symbol, WeatherType> table{
        {"none"_sym, WeatherType::None},
        {"thunderstorm"_sym, WeatherType::Thunderstorm},
        {"rain"_sym, WeatherType::Rain},
        {"snow"_sym, WeatherType::Snow},
        {"snowing_only"_sym, WeatherType::SnowingOnly},
        {"bright_sun"_sym, WeatherType::BrightSun},
        {"fog"_sym, WeatherType::Fog},
        {"rime"_sym, WeatherType::Rime},
        {"wind"_sym, WeatherType::Wind},
    };
    return table;
}

WeatherType AreaDef::GetWeatherFromString(Symbol word)
{
    return WeatherTable().Get(word);
}

// Monsters that appear in several waves are repeated: without Monsters of its own, an area with
// the waves [[3], [3, 5]] gives 3, 3, 5.
std::vector<std::int32_t> AreaDef::UsualMonsters() const
{
    std::vector<std::int32_t> usual = Monsters;
    if (Monsters.empty())
        for (const std::vector<std::int32_t>& wave : Bosses)
            usual.insert(usual.end(), wave.begin(), wave.end());
    return usual;
}

std::string AreaDef::GetWeatherNameFromType(WeatherType weather)
{
    // There is no default case, so a compiler can warn when a new kind of weather has no name.
    // None leaves the switch and gets the text at the end.
    switch (weather) {
    case WeatherType::Rain:
        return Text("weather_rain"_sym, "Rain");
    case WeatherType::Thunderstorm:
        return Text("weather_thunderstorm"_sym, "Thunderstorm");
    case WeatherType::Snow:
    case WeatherType::SnowingOnly:
        return Text("weather_snow"_sym, "Snow");
    case WeatherType::Fog:
        return Text("weather_fog"_sym, "Fog");
    case WeatherType::BrightSun:
        return Text("weather_bright_sun"_sym, "Bright Sun");
    case WeatherType::Rime:
        return Text("weather_rime"_sym, "Rime");
    case WeatherType::Wind:
        return Text("weather_wind"_sym, "Wind");
    case WeatherType::None:
        break;
    }
    return Text("weather_none"_sym, "No Weather");
}

// A missing or unknown word means day.
TimeOfDayType AreaDef::GetTimeFromString(Symbol word)
{
    return word == "night"_sym ? TimeOfDayType::Night : TimeOfDayType::Day;
}

}
