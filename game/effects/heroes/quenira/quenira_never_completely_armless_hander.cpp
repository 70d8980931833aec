/*
 * Answers a deadly hit by asking for the NoArm flag, and lets the resulting change of state do the
 * rest: the hero is healed, a buff key is applied and the count of seconds stops. An area change
 * clears the flag again, which withdraws the buff and restarts the count. The graphic state
 * handler thus holds the truth about the arm, and this one only follows its updates.
 */
#include "game/effects/heroes/quenira/quenira_never_completely_armless_hander.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/quenira/quenira_graphic_state_hander.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using State = QueniraGraphicState;

void QueniraNeverCompletelyArmlessHander::AddEffect()
{
    // The query includes benched and dead heroes, so the state is found for them as well.
    const auto* const looks = GetHandler<QueniraGraphicStateHander>(hero, "quenira_graphic_state"_sym,
        ParentMode::DontIncludeParents, &controller->ControllerIncludeBenchedAndDeadHeroesQueryParams());
    // No update arrives for a state that already holds, so the count must be started here.
    if (looks && !QueniraGraphicStateHander::Has(looks->GraphicState(), State::NoArm))
        HasBothArms();
    // Kept in a member because RemoveEffect has to name the same priority to take the listener
    // off.
    priority = SafeRead::Int(Data(), "pre_kill_priority"_sym, -100);
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&QueniraNeverCompletelyArmlessHander::AboutToDie>(this));
    listen(campaignEvents->AreaChanged, Bind<&QueniraNeverCompletelyArmlessHander::AreaChanged>(this));
    listen(campaignEvents->QueniraGraphicStateUpdated, Bind<&QueniraNeverCompletelyArmlessHander::StateUpdated>(this));
}

void QueniraNeverCompletelyArmlessHander::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&QueniraNeverCompletelyArmlessHander::AboutToDie>(this));
    if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(2))
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    campaignEvents->FireSetQueniraGraphicState(State::NoArm, false); // the buff doesn't restore the graphic itself
}

void QueniraNeverCompletelyArmlessHander::AboutToDie(ActiveCampaignData&, Hero& dying, IEffectSource*, bool)
{
    // Only sets the flag. If it is already set, no update follows and HasLostOne doesn't run, so
    // she is saved once until the flag is cleared.
    if (&dying == hero)
        campaignEvents->FireSetQueniraGraphicState(State::NoArm, true);
}

void QueniraNeverCompletelyArmlessHander::AreaChanged()
{
    // Needed here as well: with both arms still there, clearing the flag brings no update, and
    // HasBothArms wouldn't reset the count.
    seconds = 0;
    ShowSeconds();
    campaignEvents->FireSetQueniraGraphicState(State::NoArm, false);
}

void QueniraNeverCompletelyArmlessHander::StateUpdated(ActiveCampaignData&, State before, State now)
{
    // The same event also reports changes of the sword, so both states are compared and an
    // unchanged arm is ignored.
    const bool had = !QueniraGraphicStateHander::Has(before, State::NoArm),
               has = !QueniraGraphicStateHander::Has(now, State::NoArm);
    if (has && !had)
        HasBothArms();
    else if (had && !has)
        HasLostOne();
}

void QueniraNeverCompletelyArmlessHander::HasBothArms()
{
    seconds = 0;
    ShowSeconds();
    if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(2))
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    // Ticks once a second until HasLostOne stops it.
    StartTimer(timer, 1, Bind<&QueniraNeverCompletelyArmlessHander::CountSecond>(this), engine::Repeat::Loop);
}

void QueniraNeverCompletelyArmlessHander::HasLostOne()
{
    // The stacks aren't reset here, so the seconds reached so far stay until the arm or the area
    // changes.
    timer.Stop();
    if (!hero)
        return;
    // Heals by her whole maximum health, whatever the hit has left her.
    hero->HealHealthFromSource(hero->GetMaxHealthIfAlive(), effect);
    if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(2))
        buff->ApplyEffect();
    StatHandler().IncrementStatValue("quenira_ive_never_seen_someone_kill_a_man_with_another_man"_sym, gameInstance);
}

void QueniraNeverCompletelyArmlessHander::CountSecond()
{
    // The timer runs on while she is benched, but those seconds don't count.
    if (!hero || hero->Benched())
        return;
    ++seconds;
    ShowSeconds();
}

void QueniraNeverCompletelyArmlessHander::ShowSeconds()
{
    const EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(1);
    if (EffectStacks* const stacks = counted ? counted->Stacks() : nullptr)
        stacks->SetStackCount(seconds);
}

}
