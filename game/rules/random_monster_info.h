/*
 * The two kinds of entry that GameRules draws from: a monster known beforehand and a boss found
 * from the current level. Both make their def when GetMonsterDef is called, and it may be none.
 */
#pragma once

#include "game/rules/byarea/random_monster_info_base.h"

namespace game
{

// A fixed monster, whose id also counts towards the limit of random monsters at once.
class RandomMonsterInfo : public RandomMonsterInfoBase
{
public:
    RandomMonsterInfo(double chance, const Json& details, Ref<MonsterDef>);

    Ref<MonsterDef> GetMonsterDef(
        OstvarsGameController&, std::int32_t level, const Json& addedProperties) const override;
    std::vector<std::int32_t> PotentialMonsterIDs() const override;

private:
    const Ref<MonsterDef> def; // its own
};

// The boss of an area that lies ahead.
class FutureBossRandomMonsterInfo : public RandomMonsterInfoBase
{
public:
    FutureBossRandomMonsterInfo(double chance, const Json& details, std::int32_t minRange, std::int32_t maxRange);

    // Draws anew at each call, so two calls for the same level may give different bosses.
    Ref<MonsterDef> GetMonsterDef(
        OstvarsGameController&, std::int32_t level, const Json& addedProperties) const override;

private:
    // Counted from the next multiple of five above the current level: 0 to 5 means just the next
    // boss.
    const std::int32_t minRange; // levels
    const std::int32_t maxRange;
};

}
