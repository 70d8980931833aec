/*
 * Reads the JSON data of changes to monsters, bosses, areas, gold, clicks and drops, and does the
 * arithmetic that belongs to them. Most constructors only fill fields for other code to use. The
 * logic sits in the lot for replaced monsters, the growth curves and the cost and damage of
 * clicks. The ReadFrom methods change an existing object and keep what the data leave out, so
 * several sources can be laid over each other, the last one winning.
 */
#include "game/rules/byarea/monster_changes_by_area.h"

#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

// --- Monsters in place of others, and more of them

MonsterReplacements::MonsterReplacements(const Json& details)
    : MinAreaChange(details),
      ignoreBosses(SafeRead::Bool(details, "ignore_bosses"_sym))
{
    // The keys are ids written as text. One that gives no positive number, such as "abc", falls
    // back to 0 and is skipped.
    if (details.Has("monster_replacements_by_id"_sym))
        for (const auto& [id, replacements] : SafeRead::DictStrListInt(details, "monster_replacements_by_id"_sym))
            if (const std::int32_t monster = Json(id.Text()).To<std::int32_t>(0); monster > 0)
                byID[monster] = replacements;
    if (details.Has("monster_replacements_by_tag"_sym))
        for (const auto& [tag, replacements] : SafeRead::DictStrListInt(details, "monster_replacements_by_tag"_sym)) {
            // An id listed twice for a tag goes in once: [5, 5, 9] becomes 5 and 9, so repeating
            // it adds no weight. The lists by id above keep their repeats.
            std::vector<std::int32_t>& all = byTag[tag.AsSymbol()];
            for (const std::int32_t id : replacements)
                if (!engine::Utils::Contains(all, id))
                    all.push_back(id);
        }
}

// Replacements by id go before those by tag. Each call draws anew, so two calls for the same
// monster may differ, and the result is not itself replaced again.
std::int32_t MonsterReplacements::GetReplacedMonsterID(std::int32_t monsterID) const
{
    const MonsterDef* const def = OstvarsGameDataSet::Instance().GetMonsterDefByID(monsterID);
    // An id without a definition comes back unchanged, as do bosses if they are to be ignored.
    if (!def || (ignoreBosses && def->HasTag("boss"_sym)))
        return monsterID;
    if (const auto* const replacements = byID.Find(monsterID); replacements && !replacements->empty())
        return engine::Utils::GetRandomElement(*replacements);
    // The first of the monster's tags with a non-empty list decides; lists of its later tags are
    // not mixed in.
    if (!byTag.IsEmpty())
        for (const Symbol tag : def->Tags())
            if (const auto* const replacements = byTag.Find(tag); replacements && !replacements->empty())
                return engine::Utils::GetRandomElement(*replacements);
    return monsterID;
}

AdditionalBossInfo::AdditionalBossInfo(const Json& details)
    : MinAreaChange(details),
      UseAreaBoss(SafeRead::Bool(details, "use_area_boss"_sym)),
      UseNextAreaBoss(SafeRead::Bool(details, "use_next_area_boss"_sym)),
      NumExtraBosses(SafeRead::Count(details, "num_extra_bosses"_sym, 1)),
      AdditionalBossIDs(SafeRead::ListInt(details, "boss_ids"_sym))
{
    // "boss_wave" goes before "wave_number", which is then not read. With "wave_number" 3 alone,
    // BossWave becomes false and WaveNumber 3; with neither key the defaults stay, which mean the
    // boss wave.
    if (details.Has("boss_wave"_sym))
        BossWave = SafeRead::Bool(details, "boss_wave"_sym, true);
    else if (details.Has("wave_number"_sym)) {
        BossWave = false;
        WaveNumber = SafeRead::Int(details, "wave_number"_sym, 1);
    }
}

// --- Effects on monsters

MonsterEffect::MonsterEffect(const Json& value)
{
    const Json::Dictionary* const fields = value.AsDictionary();
    // Anything but a dictionary is the effect itself. Targets stays empty here, which leaves the
    // choice to AllEffectsTargets.
    if (!fields) {
        // The member hides the class of the same name, hence the namespace in front.
        EffectDef = game::EffectDef::GetEffectDefFromJSONObject(value);
        return;
    }
    const Json& targets = value["targets"_sym];
    Targets = SafeRead::GetSymbol(value, "targets"_sym);
    // Targets may be one text or a list, of which only the first entry counts: ["a", "b"] gives
    // "a". Without a usable value the effect targets "self".
    if (!targets.Items().empty())
        Targets = Symbol(targets.Items().front().To<std::string>(""));
    if (Targets.IsEmpty())
        Targets = "self"_sym;
    PersistAfterDeathSeconds = SafeRead::NullableInt(value, "persist_after_death_seconds"_sym);
    StartAtDeath = SafeRead::Bool(value, "start_at_death"_sym);
    // The definition is a copy because the data are const. The keys read above are taken out of
    // it, so that the effect's definition gets only its own fields.
    Json::Dictionary definition = *fields;
    for (const Symbol own : {"targets"_sym, "persist_after_death_seconds"_sym, "start_at_death"_sym})
        definition.Remove(own);
    EffectDef = game::EffectDef::GetEffectDefFromJSONObject(std::move(definition));
}

MonsterEffectsInfo::MonsterEffectsInfo(const Json& details)
    : MinAreaChange(details),
      MonsterID(SafeRead::Int(details, "monster_id"_sym)),
      AllEffectsTargets(SafeRead::GetSymbol(details, "all_effects_targets"_sym))
{
    // The single "effect" comes before those of the "effects" list; data may have both.
    if (details.Has("effect"_sym))
        Effects.emplace_back(details["effect"_sym]);
    for (const Json& effect : details["effects"_sym].Items())
        Effects.emplace_back(effect);
    // Entries without a definition are dropped, so users of the list needn't test for null.
    std::erase_if(Effects, [](const MonsterEffect& effect) { return !effect.EffectDef; });
}

// --- Areas

GoldMultiplierByAreaInfo::GoldMultiplierByAreaInfo(const Json& details)
    : MinAreaChange(details),
      Multiplier(SafeRead::Double(details, "mult"_sym))
{
}

WeatherInfo::WeatherInfo(const Json& details)
    : MinAreaChange(details),
      Weather(AreaDef::GetWeatherFromString(SafeRead::GetSymbol(details, "weather"_sym)))
{
}

DoodadOverrideInfo::DoodadOverrideInfo(const Json& details) : MinAreaChange(details)
{
    // Without a minimum the overrides count from area 1.
    if (!MinArea)
        MinArea = 1;
    if (const Json::Dictionary* const overrides = details["overrides"_sym].AsDictionary())
        for (const auto& [name, data] : *overrides)
            sequences[name.AsSymbol()] = SafeRead::Int(data, "sequence"_sym);
}

// --- Strength of monsters

void MonsterBaseStatsData::ReadFrom(const Json& details)
{
    // The current value is the fallback of each read, so a missing key changes nothing.
    BaseHealth = SafeRead::Double(details, "base_health"_sym, BaseHealth);
    HealthGrowthRate = SafeRead::Double(details, "health_growth_rate"_sym, HealthGrowthRate);
    BaseDPS = SafeRead::Double(details, "base_dps"_sym, BaseDPS);
    DPSGrowthRate = SafeRead::Double(details, "dps_growth_rate"_sym, DPSGrowthRate);
    BaseSpeed = SafeRead::Double(details, "base_speed"_sym, BaseSpeed);
    SpeedGrowthRate = SafeRead::Double(details, "speed_growth_rate"_sym, SpeedGrowthRate);
    HeathGoldRatio = SafeRead::Double(details, "health_gold_ratio"_sym, HeathGoldRatio);
    PowerBoostGrowthRate = SafeRead::Double(details, "power_boost_growth_rate"_sym, PowerBoostGrowthRate);
    PowerBoostTime = SafeRead::Float(details, "power_boost_time"_sym, PowerBoostTime);
    PowerBoostMultiplicative = SafeRead::Bool(details, "power_boost_multiplicative"_sym, PowerBoostMultiplicative);
    PowerBoostStacksCount = SafeRead::Bool(details, "power_boost_stacks_count"_sym, PowerBoostStacksCount);
    // A curve that is present replaces the old one as a whole; its levels are not merged with
    // those read before.
    const auto read = [&details](Symbol key, Dictionary<std::int32_t, Quad>& values) {
        if (details.Has(key))
            values = SafeRead::DictIntQuad(details, key);
    };
    read("health_growth_rate_curve"_sym, HealthGrowthRateCurve);
    read("dps_growth_rate_curve"_sym, DPSGrowthRateCurve);
    read("speed_growth_rate_curve"_sym, SpeedGrowthRateCurve);
    read("health_gold_ratio_curve"_sym, HealthGoldRatioCurve);
    read("gold_overrides"_sym, GoldOverrides);
}

// Multiplies the base by each growth factor for as many levels as it counts. With the curve {1: 2,
// 10: 3}, index 12 and base 5, that is 5 * 2^9 * 3^2 = 23040. An empty curve, or an index below
// its first level, gives the base unchanged.
Quad MonsterBaseStatsData::GetCurveValue(
    const Dictionary<std::int32_t, Quad>& curve, std::int32_t index, Quad base) const
{
    std::vector<std::pair<std::int32_t, Quad>> parts;
    for (const auto& [from, growth] : curve)
        if (from <= index)
            parts.emplace_back(from, growth);
    // Each part ends where the next begins, so they must be in order of level, whatever order the
    // dictionary yields.
    std::ranges::sort(parts, {}, &std::pair<std::int32_t, Quad>::first);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        // The last part runs up to the index. If it starts right there, its exponent is 0 and it
        // adds no growth yet.
        const std::int32_t end = i + 1 < parts.size() ? parts[i + 1].first : index;
        base = base * Quad::Pow(parts[i].second, end - parts[i].first);
    }
    return base;
}

void DifficultyAdjustmentData::ReadFrom(const Json& details)
{
    Offset = SafeRead::Int(details, "offset"_sym, Offset);
    GrowthMultiplier = SafeRead::Double(details, "growth_mult"_sym, GrowthMultiplier);
}

// --- Clicks, gold and drops

ClickDamageData::ClickDamageData(const Json& details)
    : baseCost(SafeRead::Quad(details, "base_cost"_sym)),
      basePower(SafeRead::Quad(details, "base_power"_sym)),
      costCurve(SafeRead::Quad(details, "cost_curve"_sym)),
      powerCurve(SafeRead::Quad(details, "power_curve"_sym))
{
}

Quad ClickDamageData::CostAtLevel(std::int32_t level) const
{
    // Level 1 costs the base, and each further level multiplies it: base 5 and curve 2 give 5 *
    // 2^3 = 40 at level 4.
    return baseCost * Quad::Pow(costCurve, level - 1);
}

Quad ClickDamageData::DamageAtLevel(std::int32_t level) const
{
    // Remembers the result for one level only; asking for another replaces it. This const method
    // writes to the object, so calls on the same one need to come from one thread at a time.
    if (damageLevel != level) {
        damageLevel = level;
        damage = basePower * Quad::Pow(powerCurve, level - 1);
    }
    return damage;
}

GoldBonusAdjustment::GoldBonusAdjustment(const Json& details)
{
    // With several keys the last one read wins: "set" 3 and "multiplier" 2 give a multiplier of 2.
    // With none, the default multiplier of 1 stays.
    const auto read = [&](Symbol key, AdjustmentType type) {
        if (!details.Has(key))
            return;
        Type = type;
        Value = SafeRead::Double(details, key);
    };
    read("set"_sym, AdjustmentType::Set);
    read("multiplier"_sym, AdjustmentType::Multiplier);
    read("divisor"_sym, AdjustmentType::Divisor);
}

// NumStacksRule is kept as raw JSON and not interpreted here.
BossDropBuffData::BossDropBuffData(const Json& details)
    : BuffID(SafeRead::Int(details, "buff_id"_sym)),
      Every(SafeRead::Int(details, "every"_sym)),
      Instant(SafeRead::Bool(details, "instant"_sym)),
      NumStacksRule(details["num_stacks_rule"_sym])
{
}

MonsterDropBuffData::MonsterDropBuffData(const Json& details)
    : BuffID(SafeRead::Int(details, "buff_id"_sym)),
      MonsterID(SafeRead::Int(details, "monster_id"_sym))
{
    // Stays unset without the key, which keeps "no time given" apart from a time of 0.
    if (details.Has("if_killed_within_time"_sym))
        AllowedKillTime = SafeRead::Float(details, "if_killed_within_time"_sym);
}

}
