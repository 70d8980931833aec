/*
 * Turns the hits and kills of one attack into temporary health for the hero who made it. Init
 * fixes the base amount, AddEffect grants it and starts the per-frame Drain, and Lost, the
 * callback for when that health is gone, takes down the whole effect.
 */
#include "game/effects/generic/timed_temporary_hp_effect_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void TimedTemporaryHPEffectHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    hero = OstvarsObjects::GetThisAs<Hero>(key->Target());
    const HeroAttackInstance* const attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(key->Source());
    const std::int32_t killed = attack->KilledMonsterCount();
    // Kills come off the hits, so no monster pays twice. With per_kill 0.03, per_hit 0.01, 5 hit
    // and 2 of them killed, that is 0.06 + 0.03 = 0.09, or 90 of 1000 maximum health.
    baseAmount = (SafeRead::Double(key->Data(), "per_kill"_sym) * killed
                     + SafeRead::Double(key->Data(), "per_hit"_sym) * (attack->HitMonsterCount() - killed))
        * hero->MaxHealth();
}

double TimedTemporaryHPEffectHandler::Amount() const
{
    return baseAmount * static_cast<double>(key->ParentEffect().GetBonusMult());
}

void TimedTemporaryHPEffectHandler::AddEffect()
{
    if (hero && hero->Type() == HeroType::Hero
        && hero->ActivateTemporaryHP(Amount(), key->Source(), Bind<&TimedTemporaryHPEffectHandler::Lost>(this)))
        listen(engine::EnterFrameManager::Instance(), Bind<&TimedTemporaryHPEffectHandler::Drain>(this));
}

void TimedTemporaryHPEffectHandler::Drain(float elapsed)
{
    // The floor keeps the division below from dividing by zero when time_limit is 0.
    const double seconds = std::max(0.001, SafeRead::Double(key->Data(), "time_limit"_sym));
    if (hero && !controller->GetArea().InCinematic() && !controller->Transitioning())
        hero->RemoveTempHP(Amount() * elapsed / seconds);
}

void TimedTemporaryHPEffectHandler::Lost()
{
    if (!Active())
        return;
    const Ref<Effect> ended = &key->ParentEffect();
    ended->UnApplyDestroy();
}

}
