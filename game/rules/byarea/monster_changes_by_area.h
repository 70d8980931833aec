#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

enum class AdjustmentType { Set, Multiplier, Divisor };

// Rules for monsters and areas. Those marked  are a MinAreaChange.
class MonsterReplacements : public MinAreaChange
{
public:
    std::int32_t GetReplacedMonsterID(std::int32_t monsterID) const;
};

class GoldMultiplierByAreaInfo : public MinAreaChange
{
public:
    double Multiplier = 0;
};

class WeatherInfo : public MinAreaChange
{
public:
    WeatherType Weather{};
};

class DoodadOverrideInfo : public MinAreaChange
{
public:
    bool HasOverrideFor(Symbol name) const;
    std::int32_t GetSequence(Symbol name) const;
};

class AdditionalBossInfo : public MinAreaChange
{
public:
    bool UseAreaBoss = false;
    bool UseNextAreaBoss = false;
    bool BossWave = false;
    std::int32_t NumExtraBosses = 0;
    std::int32_t WaveNumber = 0;
    std::vector<std::int32_t> AdditionalBossIDs;
};

struct MonsterEffect {
    Ref<game::EffectDef> EffectDef;
    Symbol Targets;
    std::optional<std::int32_t> PersistAfterDeathSeconds;
    bool StartAtDeath = false;
};

class MonsterEffectsInfo : public MinAreaChange
{
public:
    std::int32_t MonsterID = 0;
    std::vector<MonsterEffect> Effects;
    Symbol AllEffectsTargets;
};

// A value.
class MonsterBaseStatsData
{
public:
    double BaseHealth = 0;
    double HealthGrowthRate = 0;
    double BaseDPS = 0;
    double DPSGrowthRate = 0;
    double BaseSpeed = 0;
    double SpeedGrowthRate = 0;
    double HeathGoldRatio = 0;
    double PowerBoostGrowthRate = 0;
    float PowerBoostTime = 0;
    bool PowerBoostMultiplicative = false;
    Dictionary<std::int32_t, Quad> HealthGrowthRateCurve;
    Dictionary<std::int32_t, Quad> DPSGrowthRateCurve;
    Dictionary<std::int32_t, Quad> SpeedGrowthRateCurve;
    Dictionary<std::int32_t, Quad> HealthGoldRatioCurve;
    Dictionary<std::int32_t, Quad> GoldOverrides; // curves, empty for none
    Quad GetCurveValue(const Dictionary<std::int32_t, Quad>& curve, std::int32_t index, Quad base) const;
};

// A value.
struct MonsterLevelOffsetsData {
    std::int32_t Health = 0;
    std::int32_t Damage = 0;
    std::int32_t Gold = 0;
    std::int32_t LevelMultiplier = 1;
};

struct DifficultyAdjustmentData {
    std::int32_t Offset = 0;
    double GrowthMultiplier = 0;
};

// Rules for gold, drops and what the player sees. Those marked  are a MinAreaChange.
class ClickDamageData : public base::Object
{
public:
    Quad CostAtLevel(std::int32_t level);
    Quad DamageAtLevel(std::int32_t level);
};

class GoldBonusAdjustment : public base::Object
{
public:
    AdjustmentType Type{};
    double Value = 0;
};

class BossDropBuffData : public base::Object
{
public:
    std::int32_t BuffID = 0;
    std::int32_t Every = 0;
    bool Instant = false;
    Json NumStacksRule;
};

class MonsterDropBuffData : public base::Object
{
public:
    std::int32_t BuffID = 0;
    std::int32_t MonsterID = 0;
    std::optional<float> AllowedKillTime;
};

// Nobody else reads it.
class GuaranteedMonsterAreaInfo : public MinAreaChange
{
public:
};

}
