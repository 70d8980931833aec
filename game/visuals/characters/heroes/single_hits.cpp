#include "game/visuals/characters/heroes/single_hits.h"

#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

bool SingleHits::Strike(HeroAttackInstance& attack, MonsterTarget& monster, Quad damage)
{
    return attack.DamageMonsterTarget(&monster, damage, Count(attack, monster)).Hit;
}

std::int32_t SingleHits::Count(const HeroAttackInstance& attack, MonsterTarget& monster)
{
    const AttackAnimationInfo& info = *attack.GetAttackDef()->AnimationInfo();
    std::int32_t& before = struck[&monster];
    const bool unique = (!info.MaxUniqueHits || all < *info.MaxUniqueHits)
        && (!info.MaxTargetUniqueHits || before < *info.MaxTargetUniqueHits);
    if (unique) {
        ++all;
        ++before;
    }
    return unique ? info.UniqueHitMultiplier : 0;
}

}
