/*
 * Draws lots when an area is completed, but acts on the result only once the heroes have gone off,
 * so the swap of form, attacks and gold happens between areas. willLeave carries the draw from one
 * event to the other, and isAway tells which form he has now.
 */
#include "game/effects/generic/dfa3.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

void DFA3::AddEffect()
{
    listen(campaignEvents->AreaCompleted, Bind<&DFA3::AreaCompleted>(this));
    listen(campaignEvents->HeroTransitionOffComplete, Bind<&DFA3::HeroesAreOff>(this));
}

void DFA3::AreaCompleted()
{
    // With a chance of 25, a draw of 0.1 gives 10 and he leaves, while 0.6 gives 60 and he
    // doesn't.
    willLeave = engine::Utils::RandomDouble() * 100 <= SafeRead::Int(Data(), "chance"_sym, 1);
}

void DFA3::HeroesAreOff()
{
    // The draw is used up here, so a transition without a newly completed area brings him back. If
    // he is away and drawn again, neither branch runs and he stays away.
    const bool leaves = std::exchange(willLeave, false);
    if (leaves && !isAway)
        Leave();
    else if (!leaves && isAway)
        Return();
}

void DFA3::Leave()
{
    if (!hero)
        return;
    isAway = true;
    PauseAttacks(AttacksPausedFlags::Base);
    TakeForm("swap_graphic_id"_sym, 1);
    gold = Begin(EffectDef::GetEffectDefFromString("gold_multiplier_mult,0"), *hero,
        {.Amount = SafeRead::Int(Data(), "amount"_sym)});
}

void DFA3::Return()
{
    isAway = false;
    LeaveForm();
    ResumeAttacks();
    End(gold);
}

bool DFA3::IsSwapped(Hero* of)
{
    const auto* const handler = GetHandler<DFA3>(of);
    return handler && handler->isAway;
}

}
