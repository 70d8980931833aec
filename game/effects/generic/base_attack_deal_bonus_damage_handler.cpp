/*
 * Works out a bonus when the hero's base attack starts and deals it to the monsters which that
 * attack hits. The data decides whether this happens at each hit or at the end of the attack; just
 * one of the two events is listened to. The amount is kept in a member between the start and the
 * hits, so it doesn't follow later changes of the party's damage.
 */
#include "game/effects/generic/base_attack_deal_bonus_damage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void BaseAttackDealBonusDamageHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&BaseAttackDealBonusDamageHandler::AttackStarted>(this));
    if (SafeRead::Bool(Data(), "immediately_after_damage"_sym))
        listen(campaignEvents->AttemptedMonsterHit, Bind<&BaseAttackDealBonusDamageHandler::MonsterHit>(this));
    else
        listen(campaignEvents->HeroAttackEnded, Bind<&BaseAttackDealBonusDamageHandler::AttackEnded>(this));
}

bool BaseAttackDealBonusDamageHandler::Strengthens(const Hero& attacker, const HeroAttackInstance& attack) const
{
    const AttackDef* const def = attack.GetAttackDef();
    // With "apply_manually" the parent handler must be applied as well, and this is asked anew at
    // each event.
    return &attacker == hero && def && !def->IsUltimate()
        && (!SafeRead::Bool(Data(), "apply_manually"_sym) || parentEffectKeyHandler->IsApplied());
}

void BaseAttackDealBonusDamageHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // Ultimate damage of 1000 per second and a value of 5 make a bonus of 5000 for each monster.
    if (Strengthens(attacker, attack))
        damage = activeCampaign->UltimateDamageDPS() * SafeRead::Int(Data(), "seconds_of_bud"_sym);
}

void BaseAttackDealBonusDamageHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack, const DamageResult& hit)
{
    // A monster that this hit has killed gets no bonus.
    if (!hit.Killed && Strengthens(attacker, attack))
        Deal(monster);
}

void BaseAttackDealBonusDamageHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (Strengthens(attacker, attack))
        for (Monster* const monster : attack.GetHitMonsters())
            Deal(*monster);
}

void BaseAttackDealBonusDamageHandler::Deal(Monster& monster) const
{
    monster.DamageMonster(
        damage, MonsterDamageCategory::Other, EffectSource(), {.PopDamage = true, .IgnoreDebuffs = true});
}

}
