#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class WeatherType { None, Rain, Thunderstorm, Snow, SnowingOnly, Fog, BrightSun, Rime, Wind };

enum class TimeOfDayType { Day, Night };

class AreaDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<AreaDef> ForLevel(std::int32_t level); // a copy with that level's overrides
    void CopyFrom(const AreaDef&);
    std::string Name;
    std::string KillAllEvent;
    std::vector<std::int32_t> Monsters;
    std::vector<std::vector<std::int32_t>> Bosses; // waves
    bool HasBossWaves() const;
    std::int32_t NumBossWaves() const;
    std::int32_t IconGraphic = 0;
    std::int32_t AreaSetID = 0;
    std::int32_t MapID = 0;
    std::int32_t MinSpawns = 0;
    std::int32_t MaxSpawns = 0;
    std::int32_t CinematicID = -1;
    std::int32_t QuestID = -1;
    double BaseSpawnTime = 0;
    double MonsterDamageMultiplier = 0;
    WeatherType Weather{};
    TimeOfDayType TimeOfDay{};
    bool FlagLastBossWaveAsBosses = false;
    bool SpawnBossesOnRepeat = false;
    bool RetreatWhenPartyWipes = false;
    bool ShowAreaClearedBanner = false;
    bool RespawnBossWithStaticMonstersRemaining = false;
    Json MonsterSpawners;
    Json MonsterGenerators;
    Json DoodadInfo;
    Json StaticMonsters; // dictionaries by key
    Dictionary<std::int32_t, Json> AreaMonsterProperties; // −1: all others
    Json::List AreaEffects;
    Json::List ActiveGameChanges;
    Json WeatherProperties;
    Json HelperDisplay;
    Json Properties;
    const Set<Symbol>& Tags() const;
    bool HasTag(Symbol) const;
    BackgroundDef* GetBackgroundDef() const;
    BackgroundDef* BackgroundOverlayDef() const; // a copy with the area's fade times, or none
    QuestDef* GetQuestDef() const;
    void SetQuestDef(Ref<QuestDef>); // on one of your own
    CinematicDef* GetCinematicDef() const;
    float SpawnAreaStart() const;
    float SpawnAreaEnd() const;
    bool IsFixed() const;
    std::vector<BackgroundEffectRegionDef*> EffectRegions() const; // the background's
    static WeatherType GetWeatherFromString(Symbol);
    static const Dictionary<Symbol, WeatherType>& WeatherTable();
    static std::string GetWeatherNameFromType(WeatherType);
    static TimeOfDayType GetTimeFromString(Symbol);
};

}
