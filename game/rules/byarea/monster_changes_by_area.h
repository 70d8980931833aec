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

// How strong the monsters of an adventure are and how that grows with the level.
class MonsterBaseStatsData
{
public:
    double BaseHealth = 53;
    double HealthGrowthRate = 1.56;
    double BaseDPS = 1.56;
    double DPSGrowthRate = 1.56;
    double BaseSpeed = 1.56;
    double SpeedGrowthRate = 1.56;
    double HeathGoldRatio = 1.56;
    double PowerBoostGrowthRate = 1.4;
    float PowerBoostTime = 5; // seconds
    bool PowerBoostMultiplicative = true;
    bool PowerBoostStacksCount = false;
    // From a level on, the growth factor that counts there. Empty for none.
    Dictionary<std::int32_t, Quad> HealthGrowthRateCurve;
    Dictionary<std::int32_t, Quad> DPSGrowthRateCurve;
    Dictionary<std::int32_t, Quad> SpeedGrowthRateCurve;
    Dictionary<std::int32_t, Quad> HealthGoldRatioCurve;
    Dictionary<std::int32_t, Quad> GoldOverrides;
    Quad GetCurveValue(const Dictionary<std::int32_t, Quad>& curve, std::int32_t index, Quad base) const;
};

// Monsters are as strong as those of another level.
struct MonsterLevelOffsetsData {
    std::int32_t Health = 0;
    std::int32_t Damage = 0;
    std::int32_t Gold = 0;
    std::int32_t LevelMultiplier = 1;
};

struct DifficultyAdjustmentData {
    std::int32_t Offset = 0;
    double GrowthMultiplier = 1;
};

// What clicks cost and deal.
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
