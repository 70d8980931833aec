#include "game/visuals/characters/attack_animation_table.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/heroes/jump_attack.h"
#include "game/visuals/characters/heroes/ranged_attack.h"

namespace game
{

namespace
{

using Named = Dictionary<Symbol, AnimationMaker>;

// Attacks of a type of their own.
AnimationMaker OfType(AttackType type)
{
    switch (type) {
    case AttackType::RANGED:
        return Make<FormationCharacterAnimationRangedAttack>;
    default:
        return nullptr;
    }
}

// MELEE by "animation"; all others jump.
const Named& Animations()
{
    static const Named rows;
    return rows;
}

// MELEE by "special_melee".
const Named& SpecialMeleeAttacks()
{
    static const Named rows;
    return rows;
}

// ULTIMATE by "ultimate".
const Named& UltimateAttacks()
{
    static const Named rows;
    return rows;
}

}

AnimationMaker AttackAnimationTable::Find(const AttackAnimationInfo& info)
{
    if (info.Type == AttackType::ULTIMATE)
        return UltimateAttacks().Get(SafeRead::GetSymbol(info.AllData, "ultimate"_sym));
    if (info.Type != AttackType::MELEE)
        return OfType(info.Type);
    if (const AnimationMaker* found = Animations().Find(info.Animation))
        return *found;
    if (info.AllData.Has("special_melee"_sym))
        return SpecialMeleeAttacks().Get(SafeRead::GetSymbol(info.AllData, "special_melee"_sym));
    return Make<FormationCharacterAnimationJumpAttack>;
}

}
