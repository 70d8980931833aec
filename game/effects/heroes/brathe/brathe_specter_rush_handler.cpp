/*
 * When the hero starts an attack, his specters are sent towards its first target. Other heroes'
 * attacks are ignored, and without the specter ability nothing happens.
 */
#include "game/effects/heroes/brathe/brathe_specter_rush_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"

namespace game
{

void BratheSpecterRushHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&BratheSpecterRushHandler::AttackStarted>(this));
}

void BratheSpecterRushHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    auto* const specters = &attacker == hero ? GetHandler<BratheAccursedSpecterHandler>(hero) : nullptr;
    const MonsterTargetSource* const targets = attack.TargetSource();
    // An attack can have no source, an empty list or an entry without a target; each is checked
    // before the position is read.
    if (specters && targets && !targets->Targets().empty() && targets->Targets().front()->Target)
        specters->RushSpecters(targets->Targets().front()->Target->Position());
}

}
