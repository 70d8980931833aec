#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/byarea/added_property_control_flag.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Which monsters come, how many, and after how many others.
class GuaranteedMonsterAreaInfo : public MinAreaChange
{
public:
    explicit GuaranteedMonsterAreaInfo(const Json&);

    std::vector<std::int32_t> GetMonsterIDs(AreaLevel&) const; // a random set each time if there are sets

    std::pair<std::int32_t, std::int32_t> Range;
    bool WaveRange = false; // Range counts waves, not monsters
    bool UseFirstAreaWave = false; // the monsters of the area's first boss wave
    std::int32_t Count = 1;
    std::int32_t Jitter = 0; // the count is that much more or less
    Json Properties;
    std::optional<bool> ReplacesRegularMonster;
    AddedPropertyControlFlag AffectsBossLevels = AddedPropertyControlFlag::False;
    float AreaPercentChance = -1; // of each level, 0 to 1; below 0: always
    float AreaChangePercentChanceIncrease = -1;
    bool ResetAreaPercentChanceOnSpawn = false;

private:
    std::vector<std::int32_t> monsterIDs;
    std::vector<std::vector<std::int32_t>> monsterSets;
};

// Monsters that surely come in an area, besides its own.
class GuaranteedMonsters : public ChangeByArea<GuaranteedMonsterAreaInfo>,
                           public IActiveGameChange,
                           public IManualActiveGameChange
{
public:
    explicit GuaranteedMonsters(const Json&); // without the entries

    // Returns none when no more are due. Until then its monsters join the regular one or replace it.
    Ref<MonsterDef> GetPotentialSpawn(OstvarsGameController&, std::int32_t waveNumber);
    bool ReplacesRegularMonster() const;
    bool Repeats() const { return repeats; } // never runs out: ask once for each regular monster

    void ApplyEffects(OstvarsGameController&) override { }
    void RemoveEffects() override { }
    void HandleAreaChanged(std::int32_t level) override;
    base::Object& AsObject() override { return *this; }

private:
    struct SpawnRule {
        Symbol Type;
        Json Data;
    };

    std::int32_t GetSpawnCount(OstvarsGameController&, std::int32_t level) const;
    bool BuffsAllow(OstvarsGameController&, std::int32_t level) const;
    bool EnoughHaveCome(const Area&) const;
    bool LevelWasChosen(std::int32_t level);
    std::int32_t ChooseMonster(const std::vector<std::int32_t>& candidates);

    std::vector<SpawnRule> spawnRules;
    bool isPerWave = false;
    bool uniquelyRandom = false;
    bool equalDistribution = false;
    bool replacesRegularMonster = true;
    bool repeats = false;
    double chanceForNoMonster = 0;
    std::int32_t addedMonsters = 0; // for every so many levels
    std::int32_t levelsPerAddition = 0;

    // In this area
    std::int32_t after = 5; // number of other monsters that come first
    std::int32_t jitter = 0;
    std::int32_t lastWave = 0;
    std::int32_t spawned = 0;
    std::vector<std::int32_t> notYetDrawn;

    // In the whole run
    float areaChance = -1; // −1: not started
    Dictionary<std::int32_t, bool> chosenLevels;
};

}
