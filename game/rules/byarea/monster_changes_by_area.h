#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

enum class AdjustmentType { Set, Multiplier, Divisor };

// Monsters that come instead of others.
class MonsterReplacements : public MinAreaChange
{
public:
    explicit MonsterReplacements(const Json&);

    std::int32_t GetReplacedMonsterID(std::int32_t monsterID) const; // one of several by lot, or the same

private:
    Dictionary<std::int32_t, std::vector<std::int32_t>> byID;
    Dictionary<Symbol, std::vector<std::int32_t>> byTag;
    bool ignoreBosses = false;
};

class GoldMultiplierByAreaInfo : public MinAreaChange
{
public:
    explicit GoldMultiplierByAreaInfo(const Json&);

    double Multiplier = 0;
};

class WeatherInfo : public MinAreaChange
{
public:
    explicit WeatherInfo(const Json&);

    WeatherType Weather{};
};

// Other animations for things that stand in the area.
class DoodadOverrideInfo : public MinAreaChange
{
public:
    explicit DoodadOverrideInfo(const Json&);

    bool HasOverrideFor(Symbol name) const { return sequences.Contains(name); }
    std::int32_t GetSequence(Symbol name) const { return sequences.Get(name); } // 0 for unknown ones

private:
    Dictionary<Symbol, std::int32_t> sequences;
};

// More bosses in a boss wave.
class AdditionalBossInfo : public MinAreaChange
{
public:
    explicit AdditionalBossInfo(const Json&);

    bool UseAreaBoss = false;
    bool UseNextAreaBoss = false;
    bool BossWave = true; // in the wave that is marked as bosses, else in the one with this number
    std::int32_t NumExtraBosses = 1;
    std::int32_t WaveNumber = -1;
    std::vector<std::int32_t> AdditionalBossIDs;
};

struct MonsterEffect {
    explicit MonsterEffect(const Json&);
    Ref<game::EffectDef> EffectDef; // none if the data give none
    Symbol Targets; // empty, for effects given as a text: those of the MonsterEffectsInfo
    std::optional<std::int32_t> PersistAfterDeathSeconds;
    bool StartAtDeath = false;
};

class MonsterEffectsInfo : public MinAreaChange
{
public:
    explicit MonsterEffectsInfo(const Json&);

    std::int32_t MonsterID = 0;
    std::vector<MonsterEffect> Effects;
    Symbol AllEffectsTargets;
};

// The strength of an adventure's monsters, and its growth with the level.
class MonsterBaseStatsData
{
public:
    void ReadFrom(const Json&); // what isn't there stays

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
    void ReadFrom(const Json&); // what isn't there stays
};

// The cost and damage of clicks.
class ClickDamageData : public base::Object
{
public:
    explicit ClickDamageData(const Json&);

    Quad CostAtLevel(std::int32_t level) const;
    Quad DamageAtLevel(std::int32_t level) const;

private:
    Quad baseCost;
    Quad basePower;
    Quad costCurve;
    Quad powerCurve;
    mutable std::optional<std::int32_t> damageLevel; // of `damage`, which is asked for in nearly every pass
    mutable Quad damage;
};

class GoldBonusAdjustment : public base::Object
{
public:
    explicit GoldBonusAdjustment(const Json&);

    AdjustmentType Type = AdjustmentType::Multiplier;
    double Value = 1;
};

class BossDropBuffData : public base::Object
{
public:
    explicit BossDropBuffData(const Json&);

    std::int32_t BuffID = 0;
    std::int32_t Every = 0;
    bool Instant = false;
    Json NumStacksRule;
};

class MonsterDropBuffData : public base::Object
{
public:
    explicit MonsterDropBuffData(const Json&);

    std::int32_t BuffID = 0;
    std::int32_t MonsterID = 0;
    std::optional<float> AllowedKillTime;
};

}
