/*
 * Each frame compares whether the hero's slot has attackers with the form he is in, and starts a
 * change when the two differ. The way to the wolf has two parts: temporary hit points and one
 * effect begin at once, while the new graphic and base attack wait for a callback of the
 * animation. The way back ends both effects before its animation plays. While game timers run, the
 * same update also raises or lowers the stacks of another upgrade and counts their time at the
 * maximum into a user stat.
 */
#include "game/effects/heroes/gruvlow/gruvlow_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t toWolf = 8, toHuman = 9; // sequences of his figure

}

void GruvlowHandler::AddEffect()
{
    if (!hero)
        return;
    isWolf = false;
    sinceStack = 0;
    // Goes on from the stored value, so that the stat grows across activations instead of starting
    // at zero.
    timeAtMaximum = StatHandler().HazzlebyMobbikMaxedTime;
    listen(engine::EnterFrameManager::Instance(), Bind<&GruvlowHandler::Update>(this));
}

void GruvlowHandler::RemoveEffect()
{
    change.Cancel();
    // Empties form in the same step that tests it, so the event is fired only if he had the wolf
    // form.
    if (std::exchange(form, nullptr))
        campaignEvents->FireThingsTransformed(1);
}

void GruvlowHandler::Update(float elapsed)
{
    if (!hero->Slot())
        return; // everything stays as it is
    const bool attacked = hero->Slot()->NumAttackers() > 0;
    // No change starts during an attack or while the last animation still plays. isWolf stays as
    // it was then, so later frames try again.
    if (attacked != isWolf && !hero->Attacking() && !change.Running()) {
        if (attacked)
            BecomeWolf();
        else
            BecomeHuman();
    }
    if (controller->ShouldGameTimersRun())
        UpdatePet(elapsed);
}

// --- His forms

void GruvlowHandler::BecomeWolf()
{
    isWolf = true;
    const Quad health = effectKey->GetEffectKeyValue(0, nullptr, EffectKeyCombineMode::Additive);
    // With a value of 50 and 6 monsters on the screen he gets 300 temporary hit points.
    hero->ActivateTemporaryHP(
        static_cast<double>(health) * controller->GetArea().NumMonstersOnScreen(), EffectSource());
    obligations = Begin(EffectDef::GetEffectDefFromString("buff_upgrade,100,2389"), *hero, {.Source = hero});
    change.Play(*hero, toWolf, Bind<&GruvlowHandler::TakeWolfForm>(this), 1);
}

void GruvlowHandler::TakeWolfForm()
{
    Json data;
    data.Set("change_ostvar_world_graphic_id"_sym,
        GetPropertyValue("gruvlow_graphic"_sym, SafeRead::Int(Data(), "graphic_id"_sym)));
    form = Begin(EffectDef::GetEffectDefFromString(
                     base::Concat("change_base_attack,", SafeRead::Int(Data(), "attack_id"_sym)), data),
        *hero, {.Source = hero});
    campaignEvents->FireThingsTransformed(1);
}

void GruvlowHandler::BecomeHuman()
{
    isWolf = false;
    LeaveWolfForm();
    End(obligations);
    change.Play(*hero, toHuman, {}, 1);
}

void GruvlowHandler::LeaveWolfForm()
{
    if (!form)
        return;
    End(form);
    campaignEvents->FireThingsTransformed(1);
}

// --- His pet

void GruvlowHandler::UpdatePet(float elapsed)
{
    EffectStacks* const stacks = hero->GetUpgradeEffectStacks(SafeRead::Int(Data(), "mobbik_id"_sym, 380));
    if (!stacks)
        return;
    // Both directions share this time, and a change of form doesn't reset it. With the default
    // values a stack comes after more than 1 second as the wolf and goes after more than 4 seconds
    // otherwise.
    sinceStack += elapsed;
    if (isWolf) {
        if (sinceStack > SafeRead::Float(Data(), "mobbik_inc"_sym, 1)) {
            stacks->AddStackCount(1);
            sinceStack = 0;
        }
        if (stacks->MaxStacks() && stacks->StackCount() >= *stacks->MaxStacks())
            CountTimeAtMaximum(elapsed);
    } else if (stacks->StackCount() > 0 && sinceStack > SafeRead::Float(Data(), "mobbik_dec"_sym, 4)) {
        stacks->RemoveStacks(1);
        sinceStack = 0;
    }
}

void GruvlowHandler::CountTimeAtMaximum(float elapsed)
{
    // Reports only when a new whole second is reached, not in every frame: a step from 11.98 to
    // 12.01 stores 12.01, while one from 12.01 to 12.03 stores nothing.
    const double before = std::exchange(timeAtMaximum, timeAtMaximum + elapsed);
    if (std::floor(before) == std::floor(timeAtMaximum))
        return;
    StatHandler().HazzlebyMobbikMaxedTime = static_cast<float>(timeAtMaximum);
    StatHandler().StatChanged("HazzlebyMobbikMaxedTime"_sym);
}

}
