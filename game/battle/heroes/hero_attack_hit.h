#pragma once

#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"

namespace game
{

// One hit of an attack on its way through DamageMonsterTarget. Listeners may kill the monster meanwhile: ask the target
// for it each time.
struct HeroAttackInstance::Hit {
    MonsterTarget& Target;
    std::optional<Quad> Amount; // none: it deals no damage
    std::int32_t UniqueHits = 0;
    HitType Type{};
    Projectile* Shot = nullptr;
    std::optional<HitStun> Stun; // of this target alone

    // Before the damage
    bool WasHitBefore = false; // by this attack
    bool WasDamaged = false;
    bool WasStunned = false;
    bool WasArmored = false;
    std::int32_t ArmorBefore = 0;
    Set<std::int32_t> DotAttacks; // attacks whose damage over time was applied

    bool IsMiss = false;
    bool IsCrit = false;
    Quad CritMultiplier = 1;

    // After it
    std::optional<DamageResult> Result;
    bool IsStun = false;
    ArmorHitStatus Armor = ArmorHitStatus::NA;
    Quad Total; // with bonus damage

    Monster* GetMonster() const { return Target.GetMonster(); }
};

}
