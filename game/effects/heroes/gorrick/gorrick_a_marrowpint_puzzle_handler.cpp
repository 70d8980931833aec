/*
 * Follows the stacks of one upgrade's effect on this hero during a limited time after each change
 * of area. Gains are reported as an event, and reaching the maximum raises a statistic. Before the
 * first change of area the timer doesn't run, so nothing counts.
 */
#include "game/effects/heroes/gorrick/gorrick_a_marrowpint_puzzle_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void GorrickAMarrowpintPuzzleHandler::AddEffect()
{
    listen(campaignEvents->AreaChanged, Bind<&GorrickAMarrowpintPuzzleHandler::AreaChanged>(this));
    listen(campaignEvents->EffectStacksChanged, Bind<&GorrickAMarrowpintPuzzleHandler::StacksChanged>(this));
}

void GorrickAMarrowpintPuzzleHandler::AreaChanged()
{
    // The timer needs no callback, as StacksChanged only asks whether it is still active.
    StartTimer(inTime, SafeRead::Float(Data(), "achievement_timeframe"_sym, 120), {});
}

void GorrickAMarrowpintPuzzleHandler::StacksChanged(ActiveCampaignData&, EffectStacks& stacks)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(stacks.GetEffect().Source());
    if (!upgrade || upgrade->ID != SafeRead::Int(Data(), "marrowpint_upgrade_id"_sym, 11494)
        || stacks.GetEffect().Owner() != hero || !stacks.MaxStacks() || !inTime.Active())
        return;
    // A rise from 3 to 5 reports 2. A fall reports nothing, but the lower count becomes the base
    // for the next gain.
    const std::int64_t now = stacks.StackCount(), before = std::exchange(lastStacks, now);
    if (now > before)
        UserEvents().FireSimpleEvent(*gameInstance, "GorrickVizerered"_sym, now - before);
    if (now >= *stacks.MaxStacks())
        StatHandler().IncrementStatValue("AMarrowpintPuzzle"_sym, gameInstance);
}

}
