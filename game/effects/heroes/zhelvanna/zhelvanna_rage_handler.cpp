/*
 * Turns the hero's fury into a rage with growing stacks and a change of form. Fury arrives through
 * the event of ZhelvannaRisingFuryHandler, and CheckFury acts only when it crosses the threshold.
 * The raging flag changes at once, while isBeast follows in UpdateForm, which may have to wait for
 * the end of an attack. The change itself is an animation, and Transformed finishes it by
 * switching the base attack and releasing the hero.
 */
#include "game/effects/heroes/zhelvanna/zhelvanna_rage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_rising_fury_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void ZhelvannaRageHandler::AddEffect()
{
    using H = ZhelvannaRageHandler;
    if (!hero)
        return;
    listen(ZhelvannaRisingFuryHandler::FuryStacksUpdated(), Bind<&H::FuryUpdated>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::UpdateForm>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::UpdateForm>(this));
    effect->CallbackOnApplyEffects(Bind(this, [this] { // needs the active stacks of the rage
        if (Active())
            CheckFury(ZhelvannaRisingFuryHandler::GetCurrentFuryStacks(hero));
    }));
}

void ZhelvannaRageHandler::RemoveEffect()
{
    // A cancelled animation must not call Transformed later, so the steps below undo the change
    // themselves.
    change.Cancel();
    SetFormAttack(false);
    if (std::exchange(changing, false))
        hero->AnimationsLocked = false;
    isBeast = false;
    if (Character())
        Character()->SetNormalGraphicState();
    // Listeners hear of the end of a rage only if there was one.
    if (!std::exchange(raging, false))
        return;
    ClearRageStacks();
    campaignEvents->FireThingsTransformed(1);
    RageStateUpdated()(*this, false);
}

bool ZhelvannaRageHandler::GetIsRaging(Hero* of)
{
    const auto* const handler = GetHandler<ZhelvannaRageHandler>(of);
    return handler && handler->raging;
}

void ZhelvannaRageHandler::FuryUpdated(ZhelvannaRisingFuryHandler& handler, std::int32_t fury)
{
    // The event is shared by all parties, so fury of another hero has to be filtered out.
    if (handler.GetHero() == hero)
        CheckFury(fury);
}

void ZhelvannaRageHandler::CheckFury(std::int32_t fury)
{
    const bool enough = fury >= SafeRead::Int(Data(), "amount"_sym, 50);
    // Stores the new state and compares it with the old one. With a threshold of 50, going from 49
    // to 50 starts the rage, 50 to 60 does nothing, and 60 to 49 ends it.
    if (std::exchange(raging, enough) == enough)
        return;
    if (raging) {
        // The first stack comes at once and the timer adds the others: at 15 seconds each, a rage
        // of 45 seconds has added 4.
        AddRageStack();
        StartTimer(rage, static_cast<float>(std::max(1, SafeRead::Int(Data(), "time"_sym, 15))),
            Bind<&ZhelvannaRageHandler::AddRageStack>(this), engine::Repeat::Loop);
    } else {
        rage.Stop();
        ClearRageStacks();
    }
    UpdateForm();
    RageStateUpdated()(*this, raging);
}

EffectStacks* ZhelvannaRageHandler::RageStacks() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    EffectStacks* const stacks = buff ? buff->Stacks() : nullptr;
    return stacks && stacks->Active() ? stacks : nullptr;
}

void ZhelvannaRageHandler::AddRageStack()
{
    if (EffectStacks* const stacks = RageStacks())
        stacks->AddStackCount(1);
}

void ZhelvannaRageHandler::ClearRageStacks()
{
    if (EffectStacks* const stacks = RageStacks())
        stacks->SetStackCount(0);
}

// --- The beast

void ZhelvannaRageHandler::UpdateForm()
{
    constexpr std::int32_t becomingBeast = 9, turningBack = 10; // sequences of her figure
    constexpr float longFight = 180;
    // Taking the beast's form waits until she has finished her attack, and HeroAttackEnded calls
    // this again. Turning back does not wait.
    if (raging == isBeast || !Character() || (raging && hero->Attacking()))
        return;
    isBeast = raging;
    // Counts only if she stays a beast for the full 180 seconds, since turning back stops the
    // timer.
    if (isBeast)
        StartTimer(asBeast, longFight,
            Bind(this, [this] { StatHandlerInstanced().CountForAccount("ZhelvannaIGuessWeFight"_sym); }));
    else {
        asBeast.Stop();
        LeaveForm();
    }
    PauseAttacks(AttacksPausedFlags::All);
    changing = true;
    hero->AnimationsLocked = true;
    change.PlayNew(Character()->HeroGraphic(), isBeast ? becomingBeast : turningBack,
        Bind<&ZhelvannaRageHandler::Transformed>(this));
}

void ZhelvannaRageHandler::Transformed()
{
    changing = false;
    hero->AnimationsLocked = false;
    if (isBeast)
        TakeForm("morsabrun_graphic_id"_sym, 13301);
    SetFormAttack(isBeast);
    ResumeAttacks();
    if (Character())
        Character()->SetNormalGraphicState();
    campaignEvents->FireThingsTransformed(1);
}

void ZhelvannaRageHandler::SetFormAttack(bool ofBeast)
{
    EffectKeyHandler* const attack = effect->GetEffectKeyByKey("change_base_attack"_sym);
    if (!attack)
        return;
    if (ofBeast)
        attack->ApplyEffect();
    else
        attack->UnapplyEffect(UnapplyReason::MayReturn);
}

}
