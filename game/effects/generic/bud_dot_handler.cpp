/*
 * Deals damage to the key's targets right at the start and then on a looping timer. Each Tick
 * works out the damage anew, counts itself and destroys the effect once the count reaches
 * `total_ticks`.
 */
#include "game/effects/generic/bud_dot_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void BUDDotHandler::AddEffect()
{
    ticks = 0;
    StartTimer(
        timer, SafeRead::Float(Data(), "tick_rate"_sym, 1), Bind<&BUDDotHandler::Tick>(this), engine::Repeat::Loop);
    Tick();
}

void BUDDotHandler::Tick()
{
    // With a rate of 2, a remaining time of 3 gives floor(1.5) = 1 and the tick is skipped,
    // uncounted; 4 gives 2 and it hurts.
    const float seconds = SafeRead::Float(Data(), "tick_rate"_sym, 1);
    // The last tick of an effect with a time limit is its end.
    if (seconds > 0 && effectKey->HasTimer() && std::floor(float(effectKey->TimeRemaining()) / seconds) < 2)
        return;
    const Quad damage = effectKey->GetDefaultComputedAmount() * activeCampaign->UltimateDamageDPS();
    for (IEffectOwner* const target : EffectTargets()) {
        Monster* const monster = OstvarsObjects::GetThisAs<Monster>(target);
        if (monster
            && monster
                ->DamageMonster(damage, MonsterDamageCategory::Other, hero, {.PopDamage = true, .IgnoreDebuffs = true})
                .Killed)
            campaignEvents->FireDOTKilledMonster(*monster, hero);
    }
    // `total_ticks` defaults to 1, so without it the first tick that deals damage ends the effect.
    // A rate of zero or less ends it after one tick, too.
    if (++ticks >= SafeRead::Int(Data(), "total_ticks"_sym, 1) || seconds <= 0)
        effect->UnApplyDestroy();
}

}
