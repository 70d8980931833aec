/*
 * Turns the hero into another form for a limited time and back again. The end of a certain attack
 * calls BeginForm, whose animation calls BecomeSlayer on the way and Transformed at its end.
 * Transformed starts the timer that leads to ChangeBack, and the animation back finishes in
 * EndForm. EndForm is also the way out for death, the bench and removal of the effect. Attacks
 * pause only during the two animations, while the ultimate stays disabled from BeginForm to
 * EndForm.
 */
#include "game/effects/heroes/vorthane/vorthane_slayer_form_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/vorthane/vorthane_companion.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/formation_character_vorthane_slayer_animations.h"

namespace game
{

void VorthaneSlayerFormHandler::AddEffect()
{
    using H = VorthaneSlayerFormHandler;
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->FormationHeroSlotMoved, Bind<&H::SlotMoved>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::TransitionComplete>(this));
    ShowSlayer(false);
}

FormationCharacter* VorthaneSlayerFormHandler::Slayer() const
{
    return GetCompanion(SafeRead::Int(Data(), "companion_index"_sym));
}

Vector2 VorthaneSlayerFormHandler::SlayerPosition() const
{
    return VorthaneCompanion::PlaceInArea(
        *controller, SafeRead::Vector2(Data(), "slayer_form_position_percent"_sym, {0.55f, 0.5f}));
}

void VorthaneSlayerFormHandler::ShowSlayer(bool show)
{
    if (FormationCharacter* const slayer = Slayer())
        VorthaneCompanion::Show(*slayer, SlayerPosition(), show);
}

void VorthaneSlayerFormHandler::Tell(TransformType type)
{
    campaignEvents->FireVorthaneTransformed(type);
    campaignEvents->FireThingsTransformed(1);
}

// --- The form

void VorthaneSlayerFormHandler::BeginForm()
{
    // Character is tested first, so the hero is only looked at when there is a figure to animate.
    if (!Character() || !hero->Alive())
        return;
    SetUltimateEnabled(false);
    PauseAttacks(AttacksPausedFlags::Base);
    auto* const animation = Character()->GetAnimation<FormationCharacterVorthaneSlayerAnimations>();
    // Set before the start because both callbacks take a null transformation to mean that the form
    // has already been ended.
    transformation = animation;
    animation->TransformInStart(SlayerPosition(), Bind<&VorthaneSlayerFormHandler::BecomeSlayer>(this),
        Bind<&VorthaneSlayerFormHandler::Transformed>(this));
}

void VorthaneSlayerFormHandler::BecomeSlayer()
{
    TakeForm("vontimaxis_fel_graphic_id"_sym, 22585);
    Tell(TransformType::SlayerForm); // before the buffs begin, so that those that count changes leave this one out
    // EndForm clears transformation and has already undone TakeForm. Going on would show the
    // companion and apply the buffs with nothing left to end them.
    if (!transformation)
        return; // a listener has ended it
    isSlayer = true;
    ShowSlayer(true);
    ApplyBuffEffectKeys();
}

void VorthaneSlayerFormHandler::Transformed()
{
    // Null when EndForm has stopped the animation, and then there is nothing more to do.
    if (!std::exchange(transformation, nullptr))
        return;
    // The animation ended without BecomeSlayer getting through, so the pause and the disabled
    // ultimate have to be undone.
    if (!isSlayer) // interrupted
        return EndForm();
    if (FormationCharacter* const slayer = Slayer())
        slayer->SetNormalCompanionState();
    ResumeAttacks();
    StartTimer(duration, SafeRead::Float(Data(), "slayer_duration"_sym, 15),
        Bind<&VorthaneSlayerFormHandler::ChangeBack>(this));
}

void VorthaneSlayerFormHandler::ChangeBack()
{
    if (!Character())
        return EndForm();
    if (FormationCharacter* const slayer = Slayer())
        slayer->SetNormalCompanionState(); // he may be attacking
    PauseAttacks(AttacksPausedFlags::Base);
    auto* const animation = Character()->GetAnimation<FormationCharacterVorthaneSlayerAnimations>();
    transformation = animation;
    animation->TransformOutStart(SlayerPosition(),
        Bind(this,
            [this] {
                // The change is told while the buffs still apply, so those that count changes
                // include this one, unlike the change into the form. The figure already looks
                // normal by then.
                LeaveForm();
                Tell(TransformType::NormalForm);
                BecomeNormal();
            }),
        Bind<&VorthaneSlayerFormHandler::EndForm>(this));
}

// Runs at the midpoint of the animation back and again from EndForm, which can also come without
// that midpoint. That is why it calls LeaveForm itself.
void VorthaneSlayerFormHandler::BecomeNormal()
{
    isSlayer = false;
    LeaveForm();
    ShowSlayer(false);
    UnapplyBuffEffectKeys();
}

void VorthaneSlayerFormHandler::EndForm()
{
    // Cleared before Stop, so that a callback to Transformed returns early, and one to EndForm
    // finds no animation to stop. There is no early return here: the steps below run on each call,
    // even if no form has begun, and must bear repetition.
    if (FormationCharacterAnimation* const running = std::exchange(transformation, nullptr);
        running && running->Active())
        running->Stop();
    duration.Stop();
    BecomeNormal();
    ResumeAttacks();
    SetUltimateEnabled(true);
}

// --- What happens to him

void VorthaneSlayerFormHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (&attacker == hero && def && def->ID == SafeRead::Int(Data(), "slayer_form_attack_id"_sym, 737))
        BeginForm();
}

void VorthaneSlayerFormHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed == hero)
        EndForm();
}

void VorthaneSlayerFormHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    // Only his own move matters. On the bench the form ends, and in another slot the companion is
    // placed again, visible only if the form is on.
    if (&moved != hero)
        return;
    if (hero->Benched())
        EndForm();
    else
        ShowSlayer(isSlayer);
}

void VorthaneSlayerFormHandler::SlotMoved(ActiveCampaignData&, Hero& moved)
{
    FormationCharacter* const slayer = Slayer();
    if (&moved == hero && isSlayer && slayer)
        VorthaneCompanion::FadeByDistance(*slayer);
}

}
