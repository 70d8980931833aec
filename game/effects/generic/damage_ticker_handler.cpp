/*
 * Damages the key's target at a fixed interval on a looping timer. DoDamage computes the amount
 * afresh at each tick and reports a kill as one by damage over time, credited to the effect's
 * source.
 */
#include "game/effects/generic/damage_ticker_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void DamageTickerHandler::AddEffect()
{
    // The data give milliseconds and the timer gets seconds, so the default of 1000 becomes 1.
    StartTimer(ticker, SafeRead::Float(Data(), "tick_rate_in_ms"_sym, 1000) / 1000,
        Bind<&DamageTickerHandler::DoDamage>(this), engine::Repeat::Loop);
}

void DamageTickerHandler::DoDamage()
{
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(effectKey->Target());
    // The timer keeps looping after the target's death, so a dead monster has to be passed over
    // here.
    if (!monster || !monster->IsAlive())
        return;
    const DamageResult result = monster->DamageMonster(effectKey->GetDefaultComputedAmount(),
        MonsterDamageCategory::Other, EffectSource(), {.NumUniqueHits = 0, .PopDamage = true});
    if (result.Killed)
        campaignEvents->FireDOTKilledMonster(*monster, EffectSource());
}

}
