/*
 * Lets a hero's attacks taunt the monsters they damage. HeroAttackStarted fixes the chance as he
 * begins an attack, and MonsterDamaged rolls against it, so a changed amount counts from his next
 * attack on.
 */
#include "game/effects/generic/taunt_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void TauntHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&TauntHandler::HeroAttackStarted>(this));
    listen(campaignEvents->MonsterDamaged, Bind<&TauntHandler::MonsterDamaged>(this));
}

void TauntHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    // An amount of 25 becomes 0.25.
    if (&attacker == hero)
        chance = static_cast<double>(effectKey->GetDefaultComputedAmount() / 100);
}

void TauntHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad, Quad, IEffectSource* source, MonsterDamageCategory category)
{
    // Clicks, and sources that aren't a hero's attack, leave this null and are ignored below.
    const HeroAttackInstance* const attack
        = category == MonsterDamageCategory::Click ? nullptr : OstvarsObjects::GetThisAs<HeroAttackInstance>(source);
    if (!hero || !attack || attack->GetHero() != hero
        || (attack->IsBaseAttack() && !SafeRead::Bool(Data(), "base_attack_taunts"_sym))
        || (attack->IsUltimate() && !SafeRead::Bool(Data(), "ult_attack_taunts"_sym)))
        return;
    // Rolled for each damage event, so one attack may taunt some monsters and not others.
    if (engine::Utils::RandomDouble() <= chance)
        monster.Taunt(hero->Def().ID);
}

}
