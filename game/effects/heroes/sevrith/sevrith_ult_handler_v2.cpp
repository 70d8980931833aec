/*
 * Starts a timed phase when Sevrith's ultimate ends: two keys of the effect are applied, and a
 * timer takes them back through EndBuffs. While the timer is active, an attack by another hero
 * tagged dps makes her base attack ready and queues it, and her own attacks are counted in a
 * statistic.
 */
#include "game/effects/heroes/sevrith/sevrith_ult_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

const Symbol& perDamageDealer = "hero_dps_mult_per_tagged_ostvar_mult"_sym;
const Symbol& damage = "hero_dps_multiplier_mult"_sym;

}

void SevrithUltHandlerV2::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&SevrithUltHandlerV2::HeroAttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&SevrithUltHandlerV2::HeroAttackEnded>(this));
}

void SevrithUltHandlerV2::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    if (!timer.Active())
        return;
    AttackDef* const own = hero->BaseAttack();
    if (&attacker == hero)
        StatHandler().IncrementStatValue("SevrithOneUppedAttacks"_sym, gameInstance);
    else if (own && attacker.ParseTagExpression("dps")) {
        // The cooldown is cleared and the change announced before the attack is queued, so
        // listeners hear of the new time first.
        own->SetCooldownTimer(0);
        campaignEvents->FireHeroAttackTimeChanged(*hero, own);
        own->Queue();
    }
}

void SevrithUltHandlerV2::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsUltimate())
        return;
    if (EffectKeyHandler* const key = effect->GetEffectKeyByKey(perDamageDealer))
        key->ApplyEffect();
    if (EffectKeyHandler* const key = effect->GetEffectKeyByKey(damage)) {
        // The amount is worked out anew at each ultimate and set before the key is applied, so it
        // takes in what buffs the ultimate at that time.
        key->SetEffectAmount(hero->EffectKeys().GetEffectKeyValue("buff_sevrith_ultimate"_sym, "amount"_sym, 1,
            EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams()));
        key->ApplyEffect();
    }
    StartTimer(timer, SafeRead::Float(Data(), "duration"_sym), Bind<&SevrithUltHandlerV2::EndBuffs>(this));
}

void SevrithUltHandlerV2::EndBuffs()
{
    // Also runs when the ability is removed, perhaps without an ultimate before. A key that the
    // effect lacks is passed over.
    for (const Symbol name : {perDamageDealer, damage})
        if (EffectKeyHandler* const key = effect->GetEffectKeyByKey(name))
            key->UnapplyEffect(UnapplyReason::Removed);
}

}
