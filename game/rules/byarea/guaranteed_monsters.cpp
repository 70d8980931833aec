/*
 * Decides when an area gets extra monsters and which ones. HandleAreaChanged selects the entry for
 * the new level, resets the count and rolls the jitter and the number of monsters or waves that
 * must come first. GetPotentialSpawn then runs through a chain of conditions and hands out at most
 * one monster per call, counting each attempt in spawned. That count starts again with each area
 * that has an entry, while the area chance and the decisions made with it last across levels.
 */
#include "game/rules/byarea/guaranteed_monsters.h"

#include "base/number.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/user/party/user_instance_buff_handler.h"

namespace game
{

namespace
{

// "3,7" or 3
std::pair<std::int32_t, std::int32_t> ReadRange(const Json& details, Symbol key, std::int32_t fallback)
{
    // A range written backwards is turned round, so "7,3" becomes 3 to 7 and the roll in
    // HandleAreaChanged can rely on low <= high.
    const auto range = SafeRead::IntRangeNoTag(details, key, fallback);
    return range.first <= range.second ? range : std::pair(range.second, range.first);
}

}

// --- Entries

GuaranteedMonsterAreaInfo::GuaranteedMonsterAreaInfo(const Json& details)
    : MinAreaChange(details),
      Range(details.Has("after_waves_spawned"_sym) ? ReadRange(details, "after_waves_spawned"_sym, 0)
                                                   : ReadRange(details, "after_num_spawned"_sym, 5)),
      WaveRange(details.Has("after_waves_spawned"_sym)),
      UseFirstAreaWave(SafeRead::Bool(details, "use_first_area_wave"_sym)),
      Count(SafeRead::Count(details, "count"_sym, 1)),
      Jitter(SafeRead::Int(details, "jitter"_sym)),
      Properties(details["properties"_sym]),
      AffectsBossLevels(ReadControlFlag(details, "affects_boss_levels"_sym)),
      AreaPercentChance(SafeRead::Float(details, "area_percent_chance"_sym, -1)),
      AreaChangePercentChanceIncrease(SafeRead::Float(details, "area_change_percent_chance_increase"_sym, -1)),
      ResetAreaPercentChanceOnSpawn(SafeRead::Bool(details, "reset_area_percent_chance_on_spawn"_sym))
{
    // Left empty without the key, so that the setting of the whole rule applies.
    if (details.Has("replaces_regular_monster"_sym))
        ReplacesRegularMonster = SafeRead::Bool(details, "replaces_regular_monster"_sym);
    if (details.Has("monster_id"_sym))
        monsterIDs.push_back(SafeRead::Int(details, "monster_id"_sym));
    for (const std::int32_t id : SafeRead::ListInt(details, "monster_ids"_sym))
        monsterIDs.push_back(id);
    // Sets that are not empty take the place of the single ids in GetMonsterIDs.
    if (SafeRead::Bool(details, "use_sets"_sym))
        monsterSets = SafeRead::ListListInt(details, "monster_sets"_sym);
}

std::vector<std::int32_t> GuaranteedMonsterAreaInfo::GetMonsterIDs(AreaLevel& area) const
{
    if (!UseFirstAreaWave)
        return monsterSets.empty() ? monsterIDs : engine::Utils::GetRandomElement(monsterSets);
    std::vector<std::int32_t> ids;
    // Outside boss areas the list stays empty, and GetPotentialSpawn then returns none.
    if (area.IsBossArea())
        for (const Ref<MonsterDef>& def : area.GetBossWave(1))
            ids.push_back(def->ID);
    return ids;
}

// --- The rule

GuaranteedMonsters::GuaranteedMonsters(const Json& details)
    : isPerWave(SafeRead::Bool(details, "per_wave"_sym)),
      uniquelyRandom(SafeRead::Bool(details, "uniquely_random"_sym)),
      equalDistribution(SafeRead::Bool(details, "equal_distribution"_sym)),
      replacesRegularMonster(SafeRead::Bool(details, "replaces_regular_monster"_sym, true)),
      repeats(SafeRead::Bool(details, "repeats"_sym)),
      chanceForNoMonster(SafeRead::Double(details, "chance_for_no_monster"_sym)),
      addedMonsters(SafeRead::Count(details["spawn_more_by_area"_sym], "spawn_num"_sym)),
      levelsPerAddition(SafeRead::Int(details["spawn_more_by_area"_sym], "area_interval"_sym))
{
    for (const Json* rule : SafeRead::ListDictStrObj(details, "spawn_rules"_sym))
        spawnRules.push_back({SafeRead::GetSymbol(rule, "type"_sym), *rule});
}

bool GuaranteedMonsters::ReplacesRegularMonster() const
{
    const GuaranteedMonsterAreaInfo* const entry = CurrentChange();
    return entry && entry->ReplacesRegularMonster.value_or(replacesRegularMonster);
}

void GuaranteedMonsters::HandleAreaChanged(std::int32_t level)
{
    const GuaranteedMonsterAreaInfo* const entry = UpdateAndGetCurrentChange(level);
    if (!entry)
        return;
    spawned = 0;
    // Shifts a rounded roll to both sides of 0: with Jitter 2, a roll of 0.9 gives 3.6, rounded to
    // 4, and so +2; a roll of 0.1 gives -2.
    jitter = entry->Jitter > 0
        ? base::ToInt32(base::RoundEven(engine::Utils::RandomDouble() * entry->Jitter * 2)) - entry->Jitter
        : 0;
    const auto [low, high] = entry->Range;
    // Both ends of the range can come up: for 3 to 7, a roll of 0.5 gives 3 + floor(2.5) = 5. The
    // sum is done in doubles so that a wide range can't overflow.
    after = base::ToInt32(low + std::floor(engine::Utils::RandomDouble() * (double(high) - low + 1)));
    // Started only while it is -1. Otherwise the chance that LevelWasChosen has raised would fall
    // back to its first value at each level.
    if (Admits(entry->AffectsBossLevels, AreaLevel::IsBossLevel(level)) && areaChance == -1
        && entry->AreaPercentChance >= 0)
        areaChance = entry->AreaPercentChance;
}

Ref<MonsterDef> GuaranteedMonsters::GetPotentialSpawn(OstvarsGameController& controller, std::int32_t waveNumber)
{
    AreaLevel* const area = controller.GetArea().GetAreaLevel();
    const GuaranteedMonsterAreaInfo* const entry = CurrentChange();
    if (!area || !entry || !Admits(entry->AffectsBossLevels, area->IsBossArea()))
        return nullptr;
    const std::vector<std::int32_t> candidates = entry->GetMonsterIDs(*area);
    if (candidates.empty())
        return nullptr;
    // The wave number is stored on each call that gets this far, so the count is reset once at the
    // first call of a new wave.
    if (isPerWave && std::exchange(lastWave, waveNumber) != waveNumber)
        spawned = 0;
    // Refills the pool for unique draws whenever a count begins. Later calls keep drawing from it
    // even if GetMonsterIDs picks another set for them.
    if (spawned == 0)
        notYetDrawn = candidates;
    const std::int32_t wanted = entry->UseFirstAreaWave ? static_cast<std::int32_t>(candidates.size())
                                                        : GetSpawnCount(controller, area->Level());
    // Returning here leaves the count alone, so a call that comes too early uses up none of the
    // monsters.
    if (spawned >= wanted || !BuffsAllow(controller, area->Level()) || !EnoughHaveCome(controller.GetArea()))
        return nullptr;
    // Counted before the chances below are tried: an attempt that they turn down still uses up one
    // of the wanted monsters.
    ++spawned;
    if (areaChance >= 0 && !LevelWasChosen(area->Level()))
        return nullptr;
    // wanted is at least 1 here, because spawned was below it above. The count wraps to 0 and so
    // never reaches the limit.
    if (repeats)
        spawned %= wanted;
    // Chosen before the roll for no monster, so a monster lost to that roll is also gone from the
    // pool.
    const std::int32_t monster = ChooseMonster(candidates);
    if (engine::Utils::RandomDouble() < chanceForNoMonster)
        return nullptr;
    return area->CreateMonsterDef(monster, entry->Properties);
}

// A hero of the formation may fix the number.
std::int32_t GuaranteedMonsters::GetSpawnCount(OstvarsGameController& controller, std::int32_t level) const
{
    const std::int32_t count = CurrentChange()->Count;
    // The first rule whose hero is in the formation wins, and its number gets neither jitter nor
    // growth.
    for (const SpawnRule& rule : spawnRules)
        if (rule.Type == "override_spawn_count"_sym
            && controller.GetFormation().GetSlotByHeroID(SafeRead::Int(rule.Data, "has_hero"_sym, -1)))
            return SafeRead::Count(rule.Data, "override_count"_sym, count);
    const bool grows = addedMonsters > 0 && levelsPerAddition > 0;
    // With 2 added every 10 levels, level 25 gives 24 / 10 * 2 = 4 more. A negative jitter may
    // bring the result to 0 or below, and then no monster comes.
    return std::min(
        count + jitter + (grows ? (level - 1) / levelsPerAddition * addedMonsters : 0), SafeRead::mostAtOnce);
}

bool GuaranteedMonsters::BuffsAllow(OstvarsGameController& controller, std::int32_t level) const
{
    using engine::Utils::ComparisonOp;
    // Every "buff_stacks" rule must hold; other types don't count here, and one without a usable
    // comparison passes.
    return std::ranges::all_of(spawnRules, [&](const SpawnRule& rule) {
        if (rule.Type != "buff_stacks"_sym)
            return true;
        const std::int32_t stacks
            = controller.GameInstance().BuffHandler().GetActiveBuffStacks(SafeRead::Int(rule.Data, "id"_sym));
        const bool countsLevels = SafeRead::GetSymbol(rule.Data, "check"_sym) == "current_non_boss_levels"_sym;
        const auto op = engine::Utils::GetComparisonOp(SafeRead::GetString(rule.Data, "compare"_sym));
        // Leaves out every fifth level: at level 23 the stacks are compared with 23 - 4 = 19.
        // Without that check they are compared with 0.
        return !op || engine::Utils::MakeComparison(stacks, op, countsLevels ? level - level / 5 : 0);
    });
}

bool GuaranteedMonsters::EnoughHaveCome(const Area& area) const
{
    return (CurrentChange()->WaveRange ? area.MonsterWavesSpawnedThisArea() : area.BasicMonstersSpawnedThisArea())
        >= after;
}

// Decided once for each level. The chance grows with every decision.
bool GuaranteedMonsters::LevelWasChosen(std::int32_t level)
{
    const GuaranteedMonsterAreaInfo& entry = *CurrentChange();
    const bool* const known = chosenLevels.Find(level);
    const bool chosen = known ? *known : engine::Utils::RandomFloat() < areaChance;
    if (!known) {
        chosenLevels[level] = chosen;
        // The default increase of -1 counts as 0, so the chance never shrinks here. From 0.1 with
        // an increase of 0.05, the next new level is decided with 0.15.
        areaChance += std::max(0.0f, entry.AreaChangePercentChanceIncrease);
    }
    // With the chance at -1, GetPotentialSpawn no longer asks this method, so the remaining
    // monsters of the chosen level still come.
    if (chosen && entry.ResetAreaPercentChanceOnSpawn)
        areaChance = -1; // the next area starts it again
    return chosen;
}

std::int32_t GuaranteedMonsters::ChooseMonster(const std::vector<std::int32_t>& candidates)
{
    // spawned has already been raised, so of three candidates the second comes first, then the
    // third, then the first.
    if (!uniquelyRandom)
        return equalDistribution ? candidates[static_cast<std::size_t>(spawned) % candidates.size()]
                                 : engine::Utils::GetRandomElement(candidates);
    // When more monsters are wanted than there are candidates, a new round begins. An id listed
    // twice can come twice in a round.
    if (notYetDrawn.empty())
        notYetDrawn = candidates;
    const auto drawn = notYetDrawn.begin() + engine::Utils::GetRandom(0, static_cast<std::int32_t>(notYetDrawn.size()));
    const std::int32_t monster = *drawn;
    notYetDrawn.erase(drawn);
    return monster;
}

}
