/*
 * Compares the monsters on screen with the limit whenever their number changes or one of her
 * attacks ends. A change of mood goes through the base class and starts or stops a timer that adds
 * one stack per second to another upgrade.
 */
#include "game/effects/heroes/rexa/rexa_im_too_old_for_this_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

RexaImTooOldForThisHandlerV2::RexaImTooOldForThisHandlerV2()
    : RexaImpatience("simultaneous_monster_spawn_chance_mult"_sym)
{
}

void RexaImTooOldForThisHandlerV2::AddEffect()
{
    if (!hero)
        return;
    Consider();
    listen(campaignEvents->NumMonstersChanged, Bind<&RexaImTooOldForThisHandlerV2::Consider>(this));
    listen(hero->OnAttackEnded, Bind<&RexaImTooOldForThisHandlerV2::Consider>(this));
}

void RexaImTooOldForThisHandlerV2::Consider()
{
    const bool few = SeesFewMonsters();
    // An unchanged mood must stop here, or each new monster count would restart the running
    // second. Impatience also waits for the end of an attack, which calls this again; patience
    // returns at once, even during one.
    if (few == IsImpatient() || (few && hero->Attacking()))
        return;
    SetImpatient(few);
    if (few)
        StartTimer(waiting, 1, Bind<&RexaImTooOldForThisHandlerV2::Strengthen>(this), engine::Repeat::Loop);
    else
        waiting.Stop();
}

void RexaImTooOldForThisHandlerV2::Strengthen()
{
    if (EffectStacks* const stacks = hero->GetUpgradeEffectStacks(SafeRead::Int(Data(), "sassisfaction_upg_id"_sym)))
        stacks->AddStackCount(1);
}

}
