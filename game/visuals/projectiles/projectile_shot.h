#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The latter only counts in the measures.
enum class ProjectileDamageType { Real, InstrumentedOnly };

// The parameters of a shot: {.Source = monster, .OnComplete = …}.
struct ProjectileShot {
    Ref<IEffectSource> Source;
    Json Details;
    Ref<QueuedDamageToken> DamageToken;
    Weak<HeroAttackInstance> Attack;
    std::int32_t MonsterAttackID = 0; // both: "user data", handed on to follow-ups
    // Called for each hit. `share`: part of the damage; `dequeue`: the token is used up.
    Callback<void(Target&, float share, Projectile&, bool dequeue, ProjectileDamageType, const CritInstance*)>
        DamageCallback;
    Callback<std::vector<MonsterTarget*>(Target&, Projectile&)> AOETargetCallback;
    Callback<void(Target*, Projectile&)> OnComplete; // once
};

}
