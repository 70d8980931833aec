/*
 * Adds one stack for each attempted hit on a monster that the prime tracker holds as electrified,
 * besides what the base handler does. The attacker isn't checked, so hits by other heroes count
 * too.
 */
#include "game/effects/heroes/ysvel/ysvel_quessan_synergy_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"

namespace game
{

void YsvelQuessanSynergyHandler::AddEffect()
{
    QuessanSynergyHandler::AddEffect();
    listen(campaignEvents->AttemptedMonsterHit, Bind<&YsvelQuessanSynergyHandler::MonsterHit>(this));
}

void YsvelQuessanSynergyHandler::MonsterHit(ActiveCampaignData&, Hero&, Monster& monster)
{
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(hero);
    if (tracker && tracker->GetMonsterState(monster) == PrimeState::Electrified)
        AddStacks(1);
}

}
