/*
 * Holds what the special attacks share: the fighters, saving throws, damage and effects. Setup has
 * to run before an activation, and HasFighters must be checked before HitEscort, which
 * dereferences the target.
 */
#include "game/battle/monsters/specials/monster_special_attack_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/save_throw_info.h"

namespace game
{

void MonsterSpecialAttackHandler::Setup(OstvarsGameController& party, Monster& monster, Hero* hero)
{
    controller = &party;
    source = &monster;
    target = hero;
}

bool MonsterSpecialAttackHandler::TargetResists(const Json& details) const
{
    // Details without a saving throw can't be resisted. With one, each call makes a new throw, so
    // ask once per attack.
    return details.Has("save_throw"_sym) && New<SaveThrowInfo>(details["save_throw"_sym])->DoSaveThrow(target);
}

void MonsterSpecialAttackHandler::HitTarget(double factor)
{
    // Timers and queued animation steps may call this after a fighter is gone.
    if (HasFighters())
        target->TakeDamage(source->AttackDamageTo(target) * factor, source.Get(), HeroDamageType::Other);
}

bool MonsterSpecialAttackHandler::HitEscort()
{
    if (!target->IsEscort())
        return false;
    target->TakeDamage(target->EscortHealth, source.Get(), HeroDamageType::Other);
    return true;
}

Ref<Effect> MonsterSpecialAttackHandler::ApplyToTarget(EffectDef& def) const
{
    const auto effect = New<Effect>(controller, source.Get(), &def, target.Get());
    effect->CheckRequirementsAndApply();
    return effect;
}

}
