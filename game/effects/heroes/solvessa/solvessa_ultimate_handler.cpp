/*
 * Rotates the hero's ultimate among the keys that follow index 0 in the effect. When an ultimate
 * attack ends, Take unapplies the present key, applies the next and carries the cooldown over.
 */
#include "game/effects/heroes/solvessa/solvessa_ultimate_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void SolvessaUltimateHandler::AddEffect()
{
    if (!hero)
        return;
    Take(1);
    listen(hero->OnAttackEnded, Bind<&SolvessaUltimateHandler::AttackEnded>(this));
}

void SolvessaUltimateHandler::RemoveEffect()
{
    PutBack();
}

void SolvessaUltimateHandler::AttackEnded(HeroAttackInstance& attack)
{
    // Goes back to 1 after the last key: with keys at 1, 2 and 3 the order is 1, 2, 3, 1.
    if (attack.IsUltimate())
        Take(effect->GetEffectKeyAtIndex(taken + 1) ? taken + 1 : 1);
}

void SolvessaUltimateHandler::Take(std::int32_t index)
{
    // Read before PutBack, because afterwards the old ultimate may be gone and its cooldown with
    // it.
    const AttackDef* const before = hero->UltimateAttack();
    const float cooldown = before ? before->CooldownTimer() : 0;
    PutBack();
    EffectKeyHandler* const next = effect->GetEffectKeyAtIndex(index);
    if (!next)
        return;
    taken = index;
    next->ApplyEffect();
    AttackDef* const now = hero->UltimateAttack();
    if (now)
        now->SetCooldownTimer(cooldown);
    campaignEvents->FireHeroUltimateAttackTimerChanged(*hero, now);
}

void SolvessaUltimateHandler::PutBack()
{
    // The index starts at 1, so the very first Take also unapplies key 1 before it applies it.
    if (EffectKeyHandler* const last = effect->GetEffectKeyAtIndex(taken))
        last->UnapplyEffect(UnapplyReason::MayReturn);
}

}
