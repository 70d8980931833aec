/*
 * Plays a charge, moves the monster's figure beside its target, stabs there and puts the figure
 * back. Each animation's completion callback starts the next step, and damage falls on a frame of
 * the stab. Every ending, including a missing target and Cancel, goes through ResetMonsterGraphic,
 * which reports OnDone.
 */
#include "game/battle/monsters/specials/monster_override_attack_backstab.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"

namespace game
{

namespace
{

constexpr std::int32_t chargeSequence = 2, stabSequence = 3, damageFrame = 6;

}

bool MonsterOverrideAttackBackstab::DoOverrideAttack(const Json&)
{
    engine::Drawable& graphic = source->MonsterGraphic();
    // Saved before the target is checked, because the early exit also writes these values back.
    startScale = graphic.ScaleX();
    startPos = graphic.Position();
    if (!target || !target->Slot()) {
        ResetMonsterGraphic();
        return true;
    }
    targetPos = source->GlobalToLocal(target->Slot()->GetTargetLocationGlobal());
    plays.PlayNew(graphic, chargeSequence, Bind<&MonsterOverrideAttackBackstab::ChargeComplete>(this));
    return true;
}

void MonsterOverrideAttackBackstab::ChargeComplete(bool)
{
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.SetScaleX(-startScale);
    // A target at x 500 puts the figure at 300, mirrored to face the other way.
    graphic.SetPosition(targetPos - Vector2{200, 0});
    graphic.SetFrameEvent(stabSequence, damageFrame, Bind<&MonsterOverrideAttackBackstab::DoDamage>(this));
    plays.PlayNew(graphic, stabSequence, Bind<&MonsterOverrideAttackBackstab::AttackDone>(this));
}

void MonsterOverrideAttackBackstab::DoDamage()
{
    if (source)
        source->DoMeleeDamage(false);
}

void MonsterOverrideAttackBackstab::AttackDone(bool)
{
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.SetSequence(chargeSequence);
    graphic.gotoAndPlay(0);
    ResetMonsterGraphic();
}

void MonsterOverrideAttackBackstab::ResetMonsterGraphic()
{
    plays.Cancel();
    if (source) {
        engine::Drawable& graphic = source->MonsterGraphic();
        graphic.ClearFrameEvents(stabSequence);
        graphic.SetScaleX(startScale);
        graphic.SetPosition(startPos);
    }
    // Called even if the monster is gone, so whoever waits for the attack is still told.
    OnDone();
}

}
