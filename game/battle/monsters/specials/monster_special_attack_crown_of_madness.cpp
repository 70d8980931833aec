/*
 * Stages a hero's betrayal as steps that hand over to one another through tween and timer
 * callbacks. The hero's figure walks off to the left, a doppelganger that waited off screen
 * attacks from the right and leaves again, and then the figure walks back. The doppelganger is
 * held weakly, so the steps check for it and go straight to the walk back when it is gone. Cancel
 * is both the interruption and the ordinary last step, so its cleanup has to work from whatever
 * point has been reached.
 */
#include "game/battle/monsters/specials/monster_special_attack_crown_of_madness.h"

#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/doppelganger_handler.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::SimpleTween;

namespace
{

// Undisturbed, the steps add up to 3.25 seconds: 0.5 to walk off, 1.75 for the attack, 0.5 for the
// exit and 0.5 to walk back.
constexpr float offScreenLeft = -300, heroWalkTime = 0.5f, exitRightTime = 0.5f, attackTime = 1.75f;
constexpr Vector2 offScreenRight{2120, 775};

}

bool MonsterSpecialAttackCrownOfMadness::ActivateRanged(const Json& details, Projectile&)
{
    if (source)
        source->SetAnimation("attack"_sym);
    if (!HasFighters() || !CanBetray(details)) {
        CallOnDone();
        return true;
    }
    if (EffectDef* const stun = OstvarsGameDataSet::Instance().GetEffectDefByID(1118))
        ApplyToTarget(*stun);
    leftSlot = target->Slot();
    leftSlot->Targetable = false;
    doppelganger = CreateDoppelganger(*source, *target,
        {.Place = offScreenRight, .DamageMod = 7.5, .HealthBarOffsetX = 1700, .OverlayOffsetX = -1715});
    MoveFigure({offScreenLeft, Figure()->Y()}, Bind<&MonsterSpecialAttackCrownOfMadness::EnterStageRight>(this));
    return true;
}

bool MonsterSpecialAttackCrownOfMadness::CanBetray(const Json& details) const
{
    const Formation& formation = controller->GetFormation();
    // At least two living heroes are needed. The saving throw stands last, so it is rolled only
    // when the other conditions hold.
    return target->Slot() && !target->IsEscort() && formation.NumAliveHeroes() >= 2 && formation.GetHeroes().size() >= 2
        && !TargetResists(details);
}

FormationCharacter* MonsterSpecialAttackCrownOfMadness::Figure() const
{
    return target && target->Slot() ? &target->Slot()->HeroGraphic() : nullptr;
}

void MonsterSpecialAttackCrownOfMadness::MoveFigure(Vector2 to, Callback<void()> arrived)
{
    FormationCharacter* const figure = Figure();
    // Without a figure the arrival callback is dropped and the whole attack ends.
    if (!figure)
        return Cancel();
    heroMovementX.Init(
        Bind<&engine::Drawable::SetX>(figure), SimpleTween::QuadEaseOut, figure->X(), to.x, heroWalkTime);
    // Both tweens last equally long, so the X tween alone reports the arrival.
    heroMovementX.OnFinish = std::move(arrived);
    heroMovementY.Init(
        Bind<&engine::Drawable::SetY>(figure), SimpleTween::QuadEaseOut, figure->Y(), to.y, heroWalkTime);
}

void MonsterSpecialAttackCrownOfMadness::EnterStageRight()
{
    if (!doppelganger)
        return ReturnToSlot();
    if (doppelganger->CurrentAttackRanged())
        doppelganger->JumpForward(-300, 0.5f, Bind(this, [this] {
            if (doppelganger)
                doppelganger->SetManuallyMovingMonster("crown_of_madness"_sym, true);
        }));
    else
        doppelganger->ChargeToFront(0.5f);
    attackTimer.Start(attackTime, Bind<&MonsterSpecialAttackCrownOfMadness::ExitRight>(this));
}

void MonsterSpecialAttackCrownOfMadness::ExitRight()
{
    if (!doppelganger)
        return ReturnToSlot();
    doppelgangerMovementX.Init(Bind(this,
                                   [this](float x) {
                                       if (doppelganger)
                                           doppelganger->SetX(x);
                                   }),
        SimpleTween::QuadEaseOut, doppelganger->X(), offScreenRight.x, exitRightTime);
    doppelgangerMovementX.OnFinish = Bind<&MonsterSpecialAttackCrownOfMadness::ReturnToSlot>(this);
}

void MonsterSpecialAttackCrownOfMadness::ReturnToSlot()
{
    RemoveDoppelganger();
    FreeSlot();
    if (const FormationCharacter* const figure = Figure())
        MoveFigure(figure->DefaultPosition, Bind<&MonsterSpecialAttackCrownOfMadness::Cancel>(this));
    else
        Cancel();
}

void MonsterSpecialAttackCrownOfMadness::FreeSlot()
{
    // Exchanging the pointer first makes a second call do nothing: ReturnToSlot frees the slot,
    // and the Cancel that follows finds none left to free.
    FormationSlot* const slot = std::exchange(leftSlot, nullptr);
    if (!slot)
        return;
    slot->Targetable = true;
    // The figure belongs to the slot, not to the hero. If he was moved meanwhile, the walk back
    // uses his new slot's figure, so the old one is put back here.
    if (slot->GetHero() != target)
        slot->HeroGraphic().RestoreDefaultPosition();
}

void MonsterSpecialAttackCrownOfMadness::RemoveDoppelganger()
{
    if (const Weak<Monster> ended = std::exchange(doppelganger, nullptr))
        Dismiss(*ended);
}

void MonsterSpecialAttackCrownOfMadness::Cancel()
{
    // This and the figure's reset must come before target is cleared, since both look at it.
    FreeSlot();
    if (FormationCharacter* const figure = Figure())
        figure->RestoreDefaultPosition();
    for (engine::SimpleTween* const tween : {&heroMovementX, &heroMovementY, &doppelgangerMovementX})
        tween->Stop();
    attackTimer.Stop();
    RemoveDoppelganger();
    source = nullptr;
    target = nullptr;
    CallOnDone();
}

}
