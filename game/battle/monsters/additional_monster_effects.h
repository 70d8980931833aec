/*
 * Declares a base that tracks which effects it has put on which monster, and two kinds that choose
 * those effects. The base handles applying, recording and undoing; a derived class only makes new
 * effects in GetMonsterEffects and leaves applying them to the base.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Effects that one thing spreads over monsters; kept by the definition or key that made it.
class AdditionalMonsterEffects : public base::Object
{
public:
    // Each call makes and applies a new set, even for a monster that already has one; a single
    // Remove then takes back all sets.
    void Apply(OstvarsGameController&, IEffectSource* source, Monster&);
    void Remove(OstvarsGameController&, Monster&);

protected:
    explicit AdditionalMonsterEffects(bool effectsPersistAfterRemoval)
        : effectsPersistAfterRemoval(effectsPersistAfterRemoval)
    {
    }
    virtual std::vector<Ref<Effect>> GetMonsterEffects(OstvarsGameController&, Monster&, IEffectSource*) const = 0;

private:
    const bool effectsPersistAfterRemoval;
    // The weak key doesn't keep a monster alive, but the effects are held until Remove.
    Dictionary<Weak<Monster>, std::vector<Ref<Effect>>> applied;
};

class AllMonsterAdditionalEffects : public AdditionalMonsterEffects
{
public:
    AllMonsterAdditionalEffects(Json::List effects, bool effectsPersistAfterRemoval, bool includingSource);

protected:
    std::vector<Ref<Effect>> GetMonsterEffects(OstvarsGameController&, Monster&, IEffectSource*) const override;

private:
    const Json::List effects;
    // Whether a monster that is itself the source gets the effects too.
    const bool includingSource;
};

class MonsterEffectProtection : public AdditionalMonsterEffects
{
public:
    explicit MonsterEffectProtection(const Json&);

protected:
    std::vector<Ref<Effect>> GetMonsterEffects(OstvarsGameController&, Monster&, IEffectSource*) const override;

private:
    const double amount; // percent
    const Json copyData;
    const bool affectsGeneratedMonsters;
    const bool onlyBosses;
    const std::optional<std::vector<std::int32_t>> protectedMonsters; // ids; none: all
};

}
