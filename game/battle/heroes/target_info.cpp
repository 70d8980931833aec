/*
 * Describes one target of an attack and can withdraw the damage that was announced for it.
 */
#include "game/battle/heroes/target_info.h"

#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"

namespace game
{

TargetInfo::TargetInfo(MonsterTarget* target, Quad damageModifier, std::optional<HitStun> stun, HitType hit,
    float normalizedInverseAOEDistance)
    : Target(target),
      DamageModifier(damageModifier),
      Stun(stun),
      Hit(hit),
      NormalizedInverseAOEDistance(normalizedInverseAOEDistance)
{
}

bool TargetInfo::Unqueue()
{
    // The field is emptied first, so a second call finds no token and returns false.
    const Ref<QueuedDamageToken> token = std::exchange(QueuedDamage, nullptr);
    return token && Target && Target->UnqueueDamage(token);
}

}
