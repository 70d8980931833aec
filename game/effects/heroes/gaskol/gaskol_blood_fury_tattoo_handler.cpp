/*
 * Listens for hits about to be attempted and puts the inherited list of effects on the monster
 * when this hero's base attack makes them.
 */
#include "game/effects/heroes/gaskol/gaskol_blood_fury_tattoo_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void GaskolBloodFuryTattooHandler::AddEffect()
{
    GaskolTattooHandler::AddEffect();
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&GaskolBloodFuryTattooHandler::BeforeHit>(this));
}

void GaskolBloodFuryTattooHandler::BeforeHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    // The event also reports other heroes and other attacks, and an attack may have no definition,
    // so all three are tested before the ID counts.
    if (&attacker == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == ClawAttack)
        ApplyEffects(monster);
}

}
