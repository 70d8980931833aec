/*
 * Draws random monsters and works out monster health by level. AddRandomMonsters collects entries
 * and adds up their chances; GetRandomMonster then makes one draw against that sum and walks the
 * entries to find whose share was hit. Health comes from a table that is filled on demand. The
 * table takes MonsterBaseStats and DifficultyAdjustment as they stand when it is filled, so they
 * need their values before the first call of GetHealthAtLevel.
 */
#include "game/rules/game_rules.h"

#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/random_monster_info.h"

namespace game
{

namespace
{

constexpr std::int32_t highestMonsterLevel = 1'000'000; // offsets in data may ask for more
constexpr std::int32_t levelsAhead = 1000; // filled at once
constexpr double bossHealthFactor = 1.9;

}

// --- Random monsters

void GameRules::AddRandomMonsters(const Json& rule)
{
    // The limit holds for the random monsters of all rules together; a later rule that has the key
    // replaces it, and one without the key leaves it as it is.
    if (rule.Has("max_at_once"_sym))
        maxRandomMonstersAtOnce = SafeRead::Int(rule, "max_at_once"_sym);
    const double chance = SafeRead::Double(rule, "chance"_sym);
    if (rule.Has("use_random_future_boss_def"_sym)) {
        const std::vector<std::int32_t> range = SafeRead::ListInt(rule, "use_random_future_boss_def"_sym);
        // A range that isn't exactly two numbers adds no entry, though a max_at_once of the same
        // rule has already been taken over.
        if (range.size() != 2)
            return;
        randomMonsters.push_back(New<FutureBossRandomMonsterInfo>(chance, rule, range[0], range[1]));
        randomMonsterChance += chance;
        return;
    }
    const std::vector<std::int32_t> ids = SafeRead::ListInt(rule, "monster_ids"_sym, "monster_id"_sym);
    for (const std::int32_t id : ids)
        if (const MonsterDef* const def = OstvarsGameDataSet::Instance().GetMonsterDefByID(id)) {
            // The properties go into a copy, since the def in the data set is shared with
            // everything else that uses this monster.
            const Ref<MonsterDef> own = def->Copy();
            if (rule.Has("monster_properties"_sym))
                own->AddProperties(rule["monster_properties"_sym]);
            // The chance is split over the ids listed, not those found: 0.3 for three ids gives
            // 0.1 each, and if one id is unknown the sum grows by just 0.2.
            const double share = chance / double(ids.size());
            randomMonsters.push_back(New<RandomMonsterInfo>(share, rule, own));
            randomMonsterChance += share;
        }
}

bool GameRules::TooManyRandomMonsters(const Area& area) const
{
    if (!maxRandomMonstersAtOnce)
        return false;
    std::int32_t count = 0;
    Set<std::int32_t> ids;
    for (const Ref<RandomMonsterInfoBase>& entry : randomMonsters)
        for (const std::int32_t id : entry->PotentialMonsterIDs()) {
            ids.Add(id);
            count += area.CountWaitingToSpawnByMonsterId(id);
            // A limit of 0 is reached at the first id, even if none is waiting.
            if (count >= *maxRandomMonstersAtOnce)
                return true;
        }
    // Monsters already on the field count as well, but only those whose id belongs to one of the
    // entries.
    for (const Monster* monster : area.ActiveMonsters())
        if (ids.Contains(monster->Def().ID) && ++count >= *maxRandomMonstersAtOnce)
            return true;
    return false;
}

RandomMonsterInfoBase* GameRules::GetRandomMonster(OstvarsGameController& party) const
{
    // The limit is tested before the draw, so a full area gives none whatever the chances are.
    if (randomMonsters.empty() || TooManyRandomMonsters(party.GetArea()))
        return nullptr;
    const double lot = engine::Utils::RandomDouble();
    if (lot >= randomMonsterChance)
        return nullptr;
    double sum = 0;
    // Each entry owns a stretch as long as its chance. With chances 0.1 and 0.2, a draw of 0.05
    // gives the first, 0.25 the second, and 0.5 has already left above with none.
    for (const Ref<RandomMonsterInfoBase>& entry : randomMonsters) {
        sum += entry->Chance;
        if (lot <= sum)
            return entry;
    }
    return nullptr;
}

// --- Health of monsters

Quad GameRules::GetHealthAtLevel(std::int32_t level) const
{
    // Keeps the index valid for negative levels and the addition below within 32 bits.
    level = std::clamp(level, 0, highestMonsterLevel);
    // The table is built anew with room to spare, so that rising level by level doesn't refill it
    // each time: a question for level 2500 makes levels 0 to 3499.
    if (level >= static_cast<std::int32_t>(monsterHealthByLevel.size()))
        FillMonsterHealthTable(level + levelsAhead);
    return monsterHealthByLevel[static_cast<std::size_t>(level)];
}

// Health grows by the formula, but the level after a boss (each fifth level) falls back to the one before it, and the
// next lies half-way.
void GameRules::FillMonsterHealthTable(std::int32_t levels) const
{
    // Only the part of the rate above 1 is scaled: a rate of 1.5 with a multiplier of 2 gives 2,
    // and a multiplier of 0 gives 1, which means no growth.
    const Quad growth = (MonsterBaseStats.HealthGrowthRate - 1) * DifficultyAdjustment.GrowthMultiplier + 1;
    const Quad base = MonsterBaseStats.BaseHealth;
    const auto formula = [&](std::int32_t level) {
        const std::int32_t shifted = level + DifficultyAdjustment.Offset;
        // A curve takes the place of the power formula; the offset shifts the level for both.
        if (!MonsterBaseStats.HealthGrowthRateCurve.IsEmpty())
            return MonsterBaseStats.GetCurveValue(MonsterBaseStats.HealthGrowthRateCurve, shifted, base);
        return Quad::Ceiling(base * Quad::Pow(growth, shifted - 1));
    };
    std::vector<Quad>& table = monsterHealthByLevel;
    // Level 0 gets a health of 1, which makes the index equal to the level.
    table.assign(1, 1);
    table.reserve(static_cast<std::size_t>(levels));
    for (std::int32_t level = 1; level < levels; ++level) {
        const std::int32_t afterBoss = level % 5;
        // Example with base 10, growth 2 and no offset: level 9 has 2560, boss level 10 has 1.9 ×
        // 5120 = 9728, level 11 falls back to 2560, level 12 gets 2560 + (20480 − 2560) / 2 =
        // 11520, and level 13 is back on the formula with 40960. The levels below 6 have no boss
        // before them, so looking back from level 1 would give the index −1.
        if (afterBoss == 0)
            table.push_back(Quad::Ceiling(bossHealthFactor * formula(level)));
        else if (level < 6 || afterBoss > 2)
            table.push_back(formula(level));
        else {
            // Points at the same entry for both levels after a boss: 11 − 1 − 1 and 12 − 2 − 1 are
            // both 9.
            const Quad beforeBoss = table[static_cast<std::size_t>(level - afterBoss - 1)];
            table.push_back(afterBoss == 1 ? beforeBoss : beforeBoss + (formula(level) - beforeBoss) / 2);
        }
    }
}

}
