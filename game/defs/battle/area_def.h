#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class WeatherType { None, Rain, Thunderstorm, Snow, SnowingOnly, Fog, BrightSun, Rime, Wind };

enum class TimeOfDayType { Day, Night };

// The definition of an area and its monsters. A level has its own, with its overrides; rules may change that one.
class AreaDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<AreaDef> ForLevel(std::int32_t level) const;
    void CopyFrom(const AreaDef&); // what rules keep of an area when they replace it

    std::string Name;
    std::int32_t IconGraphic = 0;
    std::int32_t AreaSetID = 0;
    std::int32_t MapID = 0;
    std::int32_t CinematicID = -1;
    std::int32_t QuestID = -1;
    CinematicDef* GetCinematicDef() const;
    QuestDef* GetQuestDef() const;
    void SetQuestDef(Ref<QuestDef>);

    // Monsters
    std::vector<std::int32_t> Monsters;
    std::vector<std::vector<std::int32_t>> Bosses; // waves
    std::vector<std::int32_t> UsualMonsters() const; // without any, those of its boss waves
    bool HasBossWaves() const { return !Bosses.empty(); }
    std::int32_t NumBossWaves() const { return static_cast<std::int32_t>(Bosses.size()); }
    bool FlagLastBossWaveAsBosses = true;
    bool SpawnBossesOnRepeat = true;
    bool RespawnBossWithStaticMonstersRemaining = false;
    double BaseSpawnTime = 5; // seconds
    std::int32_t MinSpawns = 1;
    std::int32_t MaxSpawns = 4;
    double MonsterDamageMultiplier = 1;
    // Dictionaries by key, or nothing
    Json MonsterSpawners;
    Json MonsterGenerators;
    Json StaticMonsters;
    Json DoodadInfo;

    Dictionary<std::int32_t, Json> AreaMonsterProperties; // by monster; −1: all others

    // Rules
    Json::List AreaEffects;
    Json::List ActiveGameChanges;
    std::string KillAllEvent;
    bool RetreatWhenPartyWipes = true;
    bool ShowAreaClearedBanner = true;
    Json HelperDisplay;
    Json Properties;
    const Set<Symbol>& Tags() const; // with the background's and the weather
    bool HasTag(Symbol tag) const { return Tags().Contains(tag); }

    // Looks
    BackgroundDef* GetBackgroundDef() const;
    BackgroundDef* BackgroundOverlayDef() const { return overlay; } // only a level has one; or none
    // Its own, else the background's
    float SpawnAreaStart() const;
    float SpawnAreaEnd() const;
    bool IsFixed() const;

    std::vector<BackgroundEffectRegionDef*> EffectRegions() const; // with the background's

    WeatherType Weather{};
    Json WeatherProperties;
    TimeOfDayType TimeOfDay{};
    static const Dictionary<Symbol, WeatherType>& WeatherTable();
    static WeatherType GetWeatherFromString(Symbol);
    static std::string GetWeatherNameFromType(WeatherType);
    static TimeOfDayType GetTimeFromString(Symbol);

private:
    void ReadProperties();
    void ReadLevelProperties(const Json& level);

    std::int32_t backgroundID = 0;
    Ref<BackgroundDef> overlay; // with the area's fade times
    Ref<QuestDef> quest; // instead of the registry's
    std::optional<float> spawnAreaStart;
    std::optional<float> spawnAreaEnd;
    std::optional<bool> isFixed;
    std::vector<Ref<BackgroundEffectRegionDef>> regions;
    Dictionary<std::int32_t, Json> levelProperties;
    Symbol weatherWord;
    mutable Set<Symbol> tags;
    mutable bool tagsKnown = false;
};

}
