#include "game/visuals/characters/attack_animation_table.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/heroes/jump_attack.h"
#include "game/visuals/characters/heroes/ranged_attack.h"
#include "game/visuals/characters/heroes/velmira_ultimate.h"
#include "game/visuals/characters/heroes/ysvel_ultimate.h"
#include "game/visuals/characters/heroes/zerevos_ultimate.h"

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
    case AttackType::YSVEL_ULT:
        return Make<FormationCharacterAnimationYsvelUltimate>;
    case AttackType::VELMIRA_ULT:
        return Make<FormationCharacterAnimationVelmiraUltimate>;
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
    static const Named rows = {
        {"zerevos"_sym, Make<FormationCharacterAnimationZerevosUltimate>},
    };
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
