/*
 * Draws the monsters of random waves and builds their definitions. The constructor reads either a
 * list of waves with properties shared by all of them, or one wave from the entry itself.
 * GetMonstersForWave picks a wave, rolls for its boss, has DrawCount settle the number and
 * MakeMonster merge the properties, and leaves the creation to the area. The level of the last
 * boss is remembered between calls, so further waves on that level bring none.
 */
#include "game/rules/byarea/random_monster_wave_info.h"

#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/monster_def.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

constexpr std::int32_t mostMonsters = 1000; // of one wave, whatever the data say

Dictionary<std::int32_t, Json> ReadPropertiesByID(const Json& details)
{
    Dictionary<std::int32_t, Json> all;
    if (details.Has("monster_properties_by_id"_sym))
        for (const auto& [id, properties] : SafeRead::DictIntObj(details, "monster_properties_by_id"_sym))
            all[id] = *properties;
    return all;
}

PotentialWave ReadWave(const Json& details)
{
    PotentialWave wave;
    wave.MonsterIDs = SafeRead::ListInt(details, "monster_ids"_sym);
    wave.Properties = details["monster_properties"_sym];
    wave.PropertiesByID = ReadPropertiesByID(details);
    // Anything but a text with an upper end of 0 or more leaves the default of 1 to 4.
    if (details["range"_sym].AsText())
        if (const auto range = SafeRead::IntRangeNoTag(details, "range"_sym, -1); range.second >= 0)
            wave.NumRange = range; // "0,0": only its boss
    wave.PotentialBoss = details["potential_boss"_sym];
    return wave;
}

// Overwrites keys that are already there, so the order of the calls sets the precedence. A null
// pointer or a value that isn't a dictionary adds nothing.
void Merge(Json::Dictionary& all, const Json* properties)
{
    if (const Json::Dictionary* const fields = properties ? properties->AsDictionary() : nullptr)
        for (const auto& [key, value] : *fields)
            all[key] = value;
}

}

RandomMonsterWaveInfo::RandomMonsterWaveInfo(const GameRules& owner, const Json& details)
    : MinAreaChange(details),
      Chance(SafeRead::Double(details, "chance"_sym, 100) / 100),
      WaveDelay(SafeRead::Double(details, "wave_delay"_sym, 1.8)),
      AffectsBossLevels(SafeRead::Bool(details, "affects_boss_levels"_sym)),
      ReplaceWave(SafeRead::Bool(details, "replace_wave"_sym, true)),
      rules(owner),
      uniformDistribution(SafeRead::Bool(details, "uniform_distribution"_sym, true))
{
    // Only this form fills the properties shared by all waves; in the other one monster_properties
    // belongs to the single wave.
    if (details.Has("waves"_sym)) {
        for (const Json* wave : SafeRead::ListDictStrObj(details, "waves"_sym))
            Waves.push_back(ReadWave(*wave));
        properties = details["monster_properties"_sym];
        propertiesByID = ReadPropertiesByID(details);
    } else
        Waves.push_back(ReadWave(details));
    const Json& growth = details["spawn_more_by_area"_sym];
    addedMonsters = SafeRead::Int(growth, "spawn_num"_sym);
    levelsPerAddition = SafeRead::Int(growth, "area_interval"_sym);
}

std::vector<Ref<MonsterDef>> RandomMonsterWaveInfo::GetMonstersForWave(AreaLevel& area)
{
    std::vector<Ref<MonsterDef>> monsters;
    if (Waves.empty())
        return monsters;
    // Needs a random number below 1: with 3 waves 0.99 gives index 2, while 1 would give 3, past
    // the end.
    const PotentialWave& wave
        = Waves[static_cast<std::size_t>(engine::Utils::RandomDouble() * static_cast<double>(Waves.size()))];
    const bool withBoss = wave.PotentialBoss.AsDictionary() && lastLevelWithBoss != area.Level()
        && engine::Utils::RandomDouble() < SafeRead::Double(wave.PotentialBoss, "chance_per_wave"_sym, 100) / 100;
    const auto add = [&](std::int32_t id) {
        if (Ref<MonsterDef> def = MakeMonster(area, wave, id))
            monsters.push_back(std::move(def));
    };
    // Keeps GetRandomElement away from an empty list. Such a wave can still bring its boss.
    const std::int32_t count = wave.MonsterIDs.empty() ? 0 : DrawCount(wave, area.Level());
    for (std::int32_t i = 0; i < count; ++i)
        add(engine::Utils::GetRandomElement(wave.MonsterIDs));
    if (withBoss) {
        // Noted as soon as the roll succeeds, even if no boss comes of it, so the level gets no
        // second roll.
        lastLevelWithBoss = area.Level();
        if (const std::int32_t boss = SafeRead::Int(wave.PotentialBoss, "monster_id"_sym); boss > 0)
            add(boss);
    }
    return monsters;
}

std::int32_t RandomMonsterWaveInfo::DrawCount(const PotentialWave& wave, std::int32_t level) const
{
    const auto [low, high] = wave.NumRange;
    double count = 0;
    // From 1 to 4 a draw of 0.6 gives 1 + floor(0.6 * 4) = 3.
    if (uniformDistribution)
        count = low + std::floor(engine::Utils::RandomDouble() * (double(high) - low + 1));
    else {
        // With a factor of 2, a range of 1 to 4 and a normal number of 1.5, drawn is 2 + 1.5 * 2 =
        // 5, within the limits 2 and 8.
        const double factor = rules.EnemyMultiplier;
        const double drawn = factor + std::abs(engine::Utils::BoxMullerRandomNormal(0, 1)) * factor;
        count
            = std::min(base::RoundEven(factor * high), std::max(base::RoundEven(factor * low), base::RoundEven(drawn)));
    }
    // The division drops the rest: with 3 monsters for every 25 levels, level 48 adds 3 and level
    // 49 adds 6.
    if (addedMonsters > 0 && levelsPerAddition > 0)
        count += double((level + 1) / levelsPerAddition) * addedMonsters;
    // Clamped while still a double, so a huge count can't overflow the conversion.
    return static_cast<std::int32_t>(std::clamp(count, 0.0, double(mostMonsters)));
}

// The wave's properties win over those of all waves, and those of a monster over the general ones.
Ref<MonsterDef> RandomMonsterWaveInfo::MakeMonster(
    AreaLevel& area, const PotentialWave& wave, std::int32_t monsterID) const
{
    // Filled from the weakest to the strongest: a general property of the wave beats even one that
    // all waves set for this very monster.
    Json::Dictionary all;
    Merge(all, &properties);
    Merge(all, propertiesByID.Find(monsterID));
    Merge(all, &wave.Properties);
    Merge(all, wave.PropertiesByID.Find(monsterID));
    return area.CreateMonsterDef(monsterID, std::move(all));
}

}
