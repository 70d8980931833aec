/*
 * Makes heroes lose health when they start an attack. The attacker comes from the event, so this
 * concerns whichever hero attacks and not just the key's target.
 */
#include "game/effects/generic/damage_hero_on_attack_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"

namespace game
{

void DamageHeroOnAttackHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&DamageHeroOnAttackHandler::HeroAttackStarted>(this));
}

void DamageHeroOnAttackHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    // `percent` is used as a fraction: 0.05 of a greatest health of 200 costs 10.
    if (!SafeRead::Lists(Data(), "except_heroes"_sym, attacker.Def().ID))
        attacker.TakeDamage(
            attacker.MaxHealth() * SafeRead::Double(Data(), "percent"_sym), EffectSource(), HeroDamageType::Other);
}

}
