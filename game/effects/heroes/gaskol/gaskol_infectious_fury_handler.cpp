/*
 * Marks the monsters that this hero hits with either of two attacks, and applies the inherited
 * list of effects each time a marked one attacks a hero. A mark is not used up by that; it lasts
 * until the area changes or the effect is added anew.
 */
#include "game/effects/heroes/gaskol/gaskol_infectious_fury_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void GaskolInfectiousFuryHandler::AddEffect()
{
    using H = GaskolInfectiousFuryHandler;
    GaskolTattooHandler::AddEffect();
    // Removal leaves the marks in place, so they are dropped here before the listeners start.
    marked.Clear();
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&H::BeforeHit>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
}

void GaskolInfectiousFuryHandler::BeforeHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    constexpr std::int32_t otherAttack = 477;
    // An attack without a definition gets 0, which matches neither ID.
    const std::int32_t id = attack.GetAttackDef() ? attack.GetAttackDef()->ID : 0;
    if (&attacker == hero && (id == ClawAttack || id == otherAttack))
        marked.Add(&monster);
}

void GaskolInfectiousFuryHandler::HeroAttacked(ActiveCampaignData&, Hero&, Monster& monster)
{
    if (marked.Contains(&monster))
        ApplyEffects(monster);
}

}
