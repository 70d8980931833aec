/*
 * Spreads the electrified state when the hero is about to hit a monster that already has it:
 * primed monsters in range are electrified, electrified ones stunned. The prime tracker tells the
 * states and the storm soul handler makes the effects, so without either of them nothing happens.
 */
#include "game/effects/heroes/ysvel/ysvel_raging_storm_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_soul_handler.h"

namespace game
{

void YsvelRagingStormHandler::AddEffect()
{
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&YsvelRagingStormHandler::AttemptingMonsterHit>(this));
}

void YsvelRagingStormHandler::AttemptingMonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance&, Quad&)
{
    if (&attacker != hero)
        return;
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(hero);
    auto* const soul = GetHandler<YsvelStormSoulHandler>(hero);
    if (!tracker || !soul || tracker->GetMonsterState(monster) != PrimeState::Electrified)
        return;
    for (Monster* const near :
        controller->GetArea().GetMonstersInRange(monster.Position(), SafeRead::Float(Data(), "radius"_sym))) {
        // Read once, before anything is applied to this monster, so one that was only primed is
        // electrified by this hit but not stunned by it as well.
        const PrimeState state = tracker->GetMonsterState(*near);
        if (state == PrimeState::Primed)
            soul->ElectrifyMonster(*near, EffectSource());
        else if (state == PrimeState::Electrified)
            soul->StunMonster(*near, EffectSource(), SafeRead::Float(Data(), "stun_time"_sym));
    }
}

}
