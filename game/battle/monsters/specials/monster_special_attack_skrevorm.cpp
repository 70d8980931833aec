/*
 * Runs a grab as a queue of steps: stun, line up, lift, summon tongues, draw in, kill, walk back,
 * report. DoNextAction takes the next step, and a step calls it again directly or through the
 * callback of a movement, an animation or the waiter that joins both. Events can break in at any
 * point: Release then drops the remaining steps, frees the hero and either ends or queues the walk
 * back. The slot, the stun effect and the tongue list are shared by the steps and emptied by the
 * clean-up methods, which may therefore run twice.
 */
#include "game/battle/monsters/specials/monster_special_attack_skrevorm.h"

#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/held_hero.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::CountWaiter;
using engine::SimpleTween;

bool MonsterSpecialAttackSkrevorm::ActivateMelee(const Json& attack)
{
    slot = target->Slot();
    if (!slot) {
        CallOnDone();
        return true;
    }
    // Kept because later steps read it after this call has returned.
    details = attack;
    savedLocation = source->Position();
    // This and the pause below are undone in Finish.
    source->SetManuallyMovingMonster("skrevorm"_sym, true);
    source->SetPauseAttacks(true); // a monster whose target can't be attacked walks on
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    // Subscribed before the first step, as DoNextAction runs StunTarget at once and that one
    // already changes the hero.
    listen(events.MonsterKilled, Bind<&MonsterSpecialAttackSkrevorm::MonsterKilled>(this));
    listen(events.HeroKilled, Bind<&MonsterSpecialAttackSkrevorm::HeroGone>(this));
    listen(events.HeroBenched, Bind<&MonsterSpecialAttackSkrevorm::HeroGone>(this));
    actionQueue = {&MonsterSpecialAttackSkrevorm::StunTarget, &MonsterSpecialAttackSkrevorm::LineUpWithTarget,
        &MonsterSpecialAttackSkrevorm::TongueLiftTarget, &MonsterSpecialAttackSkrevorm::CreateTongueMonster,
        &MonsterSpecialAttackSkrevorm::BringToMouth, &MonsterSpecialAttackSkrevorm::KillTarget,
        &MonsterSpecialAttackSkrevorm::ReturnToSavedLocation, &MonsterSpecialAttackSkrevorm::CallDone};
    DoNextAction();
    return false;
}

void MonsterSpecialAttackSkrevorm::DoNextAction()
{
    if (actionQueue.empty())
        return;
    // Taken off the queue before the call, because a step such as StunTarget calls DoNextAction
    // itself and would otherwise run again.
    const Step next = actionQueue.front();
    actionQueue.pop_front();
    (this->*next)();
}

// --- The steps

void MonsterSpecialAttackSkrevorm::StunTarget()
{
    // The effect, the lock and the targetable flag last until FreeTarget reverts all three.
    stunEffect = ApplyToTarget(*DisablesHero());
    slot->SetLocked(true);
    slot->Targetable = false;
    DoNextAction();
}

void MonsterSpecialAttackSkrevorm::LineUpWithTarget()
{
    // PlaceLifted reads the same offset, so the monster doesn't jump when the lift begins.
    const Vector2 offset = {
        float(SafeRead::Int(details, "line_up_offset_x"_sym)), float(SafeRead::Int(details, "line_up_offset_y"_sym))};
    lineUpWithTargetMovement.Start(source->Position(), slot->HeroGraphic().Position() + offset,
        SafeRead::Float(details, "line_up_move_speed"_sym), SimpleTween::QuadEaseInOut,
        Bind<&MonsterSpecialAttackSkrevorm::DoNextAction>(this),
        Bind(this, [this] { source->SetPosition({lineUpWithTargetMovement.X(), lineUpWithTargetMovement.Y()}); }));
}

void MonsterSpecialAttackSkrevorm::TongueLiftTarget()
{
    // Plays the attack up to the lift frame; StartLifting plays on from there. With frame 12 the
    // hero stays down for frames 0 to 12 and rises during the rest.
    plays.PlayNew(source->MonsterGraphic(), source->AnimationFrames().Attack(),
        Bind<&MonsterSpecialAttackSkrevorm::StartLifting>(this), engine::Drawable::PlayMode::Forwards, 0,
        SafeRead::Int(details, "tongue_lift_frame"_sym));
}

void MonsterSpecialAttackSkrevorm::StartLifting()
{
    waiter.Init(Bind<&MonsterSpecialAttackSkrevorm::DoNextAction>(this));
    // The movement and the animation each report once, and the next step waits for both. Go comes
    // after both have started, so an early end of the first can't advance the queue.
    waiter.WaitMany(2);
    const Vector2 from = slot->HeroGraphic().Position();
    liftTargetMovement.Start(from, from + Vector2{0, float(SafeRead::Int(details, "lift_move_y"_sym))},
        SafeRead::Float(details, "lift_move_speed"_sym), SimpleTween::EaseLinear, Bind<&CountWaiter::WaitDone>(&waiter),
        Bind<&MonsterSpecialAttackSkrevorm::PlaceLifted>(this));
    plays.PlayNew(source->MonsterGraphic(), source->AnimationFrames().Attack(), Bind<&CountWaiter::WaitDone>(&waiter),
        engine::Drawable::PlayMode::Forwards, SafeRead::Int(details, "tongue_lift_frame"_sym));
    waiter.Go();
}

void MonsterSpecialAttackSkrevorm::PlaceLifted()
{
    const Vector2 place = {liftTargetMovement.X(), liftTargetMovement.Y()};
    slot->HeroGraphic().SetPosition(place);
    // The monster rises with the hero: with him at (400, 300) and an offset of (120, -40) it
    // stands at (520, 260).
    source->SetPosition(place
        + Vector2{float(SafeRead::Int(details, "line_up_offset_x"_sym)),
            float(SafeRead::Int(details, "line_up_offset_y"_sym))});
}

void MonsterSpecialAttackSkrevorm::CreateTongueMonster()
{
    for (const Json* const tongue : SafeRead::ListDictStrObj(details, "tongue_data"_sym)) {
        // A tongue without a definition, or one that can't be summoned, is left out. The sequence
        // goes on with the others, or with none.
        const Ref<MonsterDef> def = MonsterForThisLevel(*controller, SafeRead::Int(*tongue, "id"_sym));
        if (!def)
            continue;
        def->StaticMonster = true;
        def->HealthBarOffsetX = float(SafeRead::Int(*tongue, "offset_x"_sym));
        def->HealthBarOffsetY = float(SafeRead::Int(*tongue, "offset_y"_sym));
        Monster* const monster = Summon(*source, def, slot->HeroGraphic().Position(), true);
        if (!monster)
            continue;
        monster->SetManuallyMovingMonster("skrevormtongue"_sym, true);
        monster->DoneTransitioning();
        // MonsterKilled looks up the dead in this list, and the hero is freed when its last entry
        // goes.
        tongueMonsters.push_back(monster);
    }
    DoNextAction();
}

void MonsterSpecialAttackSkrevorm::BringToMouth()
{
    waiter.Init(Bind<&MonsterSpecialAttackSkrevorm::DoNextAction>(this));
    waiter.WaitMany(2);
    // One factor scales both the movement speed and the frame rate, to keep them in step: 0.5
    // halves the speed and plays at 15 frames. A factor of zero or less leaves the rate at 30.
    const float timeScale = SafeRead::Float(details, "bring_to_mouth_time_scale"_sym);
    const Vector2 from = slot->HeroGraphic().Position();
    bringToMouthMovement.Start(from, from + Vector2{float(SafeRead::Int(details, "bring_to_mouth_move_x"_sym)), 0},
        SafeRead::Float(details, "bring_to_mouth_move_speed"_sym) * timeScale, SimpleTween::EaseLinear,
        Bind<&CountWaiter::WaitDone>(&waiter), Bind<&MonsterSpecialAttackSkrevorm::PlaceDrawnIn>(this));
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.SetFramerate(timeScale > 0 ? timeScale * 30 : 30);
    plays.PlayNew(graphic, source->AnimationFrames().AttackB(), Bind<&CountWaiter::WaitDone>(&waiter),
        engine::Drawable::PlayMode::Forwards, 0, SafeRead::Int(details, "bring_to_mouth_end_frame"_sym));
    waiter.Go();
}

void MonsterSpecialAttackSkrevorm::PlaceDrawnIn()
{
    const Vector2 place = {bringToMouthMovement.X(), bringToMouthMovement.Y()};
    engine::Drawable& hero = slot->HeroGraphic();
    hero.SetPosition(place);
    // The hero ranks above the monster and the tongues above him: with the monster at 5 they get 6
    // and 7.
    hero.SetZ(source->Z() + 1);
    for (const Weak<Monster>& tongue : tongueMonsters)
        if (tongue) {
            tongue->SetPosition(place);
            tongue->SetZ(source->Z() + 2);
        }
}

void MonsterSpecialAttackSkrevorm::KillTarget()
{
    // Ends the scaled rate from BringToMouth before the walk back.
    source->MonsterGraphic().SetFramerate(30);
    RemoveTongues();
    {
        // Tells HeroGone that this death is the attack's own. Without it the kill would count as
        // an interruption and call Release from within this step.
        const base::Scoped killing(killingTarget, true);
        target->KillHero(true, source.Get());
    }
    if (!source)
        return; // with the last hero the battle is over
    // The slot is usable again before the walk back begins.
    FreeTarget();
    blood.Splash(*controller, source->TargetReference().Position(), source->Z());
    DoNextAction();
}

void MonsterSpecialAttackSkrevorm::ReturnToSavedLocation()
{
    returnMovement.Start(source->Position(), savedLocation, SafeRead::Float(details, "return_move_speed"_sym),
        SimpleTween::QuadEaseInOut, Bind<&MonsterSpecialAttackSkrevorm::DoNextAction>(this),
        Bind(this, [this] { source->SetPosition({returnMovement.X(), returnMovement.Y()}); }));
    // The walk's end leads to CallDone and Finish, which clears source, so it is tested again
    // after Start.
    if (source)
        source->SetAnimation("idle"_sym);
}

void MonsterSpecialAttackSkrevorm::CallDone()
{
    source->RemoveCurrentAttackTarget(); // it would grab the dead again
    // The state is cleared before CallOnDone, so whoever is told finds the handler idle.
    Finish();
    CallOnDone();
}

// --- End

void MonsterSpecialAttackSkrevorm::RemoveTongues()
{
    // The list is emptied before the dismissals, so a MonsterKilled event for one of these tongues
    // finds no entry and doesn't start a release.
    for (const Weak<Monster>& tongue : std::exchange(tongueMonsters, {}))
        if (tongue) {
            tongue->SetManuallyMovingMonster("skrevormtongue"_sym, false);
            Dismiss(*tongue);
        }
}

void MonsterSpecialAttackSkrevorm::FreeTarget()
{
    // Exchanging makes a second call harmless, as when Release follows a KillTarget that has
    // already freed the slot.
    if (FormationSlot* const left = std::exchange(slot, nullptr)) {
        left->HeroGraphic().RestoreDefaultPosition();
        left->SetLocked(false);
        left->Targetable = true;
    }
    if (const Ref<Effect> ended = std::exchange(stunEffect, nullptr))
        ended->UnApplyDestroy();
}

void MonsterSpecialAttackSkrevorm::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    if (&monster == source)
        return Release(Then::End);
    const auto found = std::ranges::find(tongueMonsters, &monster, &Weak<Monster>::Get);
    if (found == tongueMonsters.end())
        return;
    // With three tongues the first two deaths just shorten the list; the third releases the hero.
    tongueMonsters.erase(found);
    if (tongueMonsters.empty())
        Release(Then::WalkBack);
}

void MonsterSpecialAttackSkrevorm::HeroGone(ActiveCampaignData&, Hero& hero)
{
    // The target died by another hand or was benched, so there is nobody left to swallow.
    if (!killingTarget && &hero == target)
        Release(Then::WalkBack);
}

void MonsterSpecialAttackSkrevorm::Release(Then then)
{
    // Finish clears source, so a release after the end does nothing.
    if (!source)
        return;
    // Steps, animations, waiter and movements are stopped before anything is freed, as their
    // callbacks use the slot and would carry on with the old sequence.
    actionQueue.clear();
    plays.Cancel();
    waiter.Clear();
    for (LineMovement* const movement :
        {&lineUpWithTargetMovement, &liftTargetMovement, &bringToMouthMovement, &returnMovement})
        movement->Stop();
    source->MonsterGraphic().SetFramerate(30);
    FreeTarget();
    RemoveTongues();
    // A dead or inactive monster can't walk back. This way out doesn't call CallOnDone, while the
    // walk back reaches it through CallDone.
    if (then == Then::End || !source->Active() || !source->IsAlive())
        return Finish();
    // The two remaining steps don't need the target, and HeroGone no longer matches a hero.
    target = nullptr;
    actionQueue = {&MonsterSpecialAttackSkrevorm::ReturnToSavedLocation, &MonsterSpecialAttackSkrevorm::CallDone};
    DoNextAction();
}

void MonsterSpecialAttackSkrevorm::Finish()
{
    // The slot and the tongues aren't touched here: on every way to Finish they have been released
    // before.
    listen.Clear();
    if (source) {
        source->SetManuallyMovingMonster("skrevorm"_sym, false);
        source->SetPauseAttacks(false);
    }
    source = nullptr;
    target = nullptr;
}

}
