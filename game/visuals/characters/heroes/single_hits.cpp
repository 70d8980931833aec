/*
 * Decides whether a blow on a monster counts as unique, from totals and times kept per monster.
 * Strike and Count both pass through IsUnique, which also records the hit, so asking twice for one
 * blow uses up two hits. Clear forgets everything.
 */
#include "game/visuals/characters/heroes/single_hits.h"

#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void SingleHits::Strike(HeroAttackInstance& attack, MonsterTarget& monster, Quad damage)
{
    attack.DamageMonsterTarget(New<TargetInfo>(&monster), damage, Count(attack, monster));
}

std::int32_t SingleHits::Count(const HeroAttackInstance& attack, MonsterTarget& monster)
{
    const AttackAnimationInfo& info = *attack.GetAttackDef()->AnimationInfo();
    const double now = attack.Controller().GetFormation().PlayedSeconds();
    return IsUnique(info, now, monster) ? info.UniqueHitMultiplier : 0;
}

bool SingleHits::IsUnique(const AttackAnimationInfo& info, double now, MonsterTarget& monster)
{
    const Ref<MonsterTarget> key = &monster;
    // With MaxUniqueHits 5 and earlier counts of 3 and 2, the sum is 5 and the next hit is
    // refused, whichever monster it strikes.
    if (info.MaxUniqueHits || info.MaxTargetUniqueHits) {
        std::int32_t all = 0;
        for (const auto& [target, count] : struck)
            all += count;
        std::int32_t& count = struck[key];
        if ((info.MaxUniqueHits && all >= *info.MaxUniqueHits)
            || (info.MaxTargetUniqueHits && count >= *info.MaxTargetUniqueHits))
            return false;
        ++count;
    }
    // Times are in seconds and the cooldown in milliseconds: with 500, a hit 0.3 s after the last
    // gives 300 and is refused, while one at exactly 500 passes.
    if (info.UniqueHitCooldownTime) {
        const double* const last = lastTime.Find(key);
        if (last && (now - *last) * 1000 < static_cast<double>(*info.UniqueHitCooldownTime))
            return false;
        lastTime[key] = now;
    }
    return true;
}

void SingleHits::Clear()
{
    struck.Clear();
    lastTime.Clear();
}

}
