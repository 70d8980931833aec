/*
 * Lets the monster charge to the front once, a short while after activation. The timer, which runs
 * only while game timers do, leads to StartCharge; a frame of the charge pose then starts the
 * movement. The end of the pose or Deactivate leads to EndCharge, and the charging flag tells
 * whether there is a charge to end.
 */
#include "game/battle/monsters/specials/monster_special_ability_charge.h"

#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

namespace
{

constexpr float timeBeforeCharge = 1.5f;
constexpr std::int32_t chargeFrame = 36;
constexpr float chargeTime = 0.7f;

}

void MonsterSpecialAbilityCharge::Activate(const Json&)
{
    chargeTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    chargeTimer.Start(timeBeforeCharge, Bind<&MonsterSpecialAbilityCharge::StartCharge>(this));
}

void MonsterSpecialAbilityCharge::Deactivate()
{
    chargeTimer.Stop();
    if (charging)
        EndCharge();
}

void MonsterSpecialAbilityCharge::StartCharge()
{
    if (!source)
        return;
    charging = true;
    source->SetManuallyMovingMonster(Symbol(source->Name()), true);
    source->SetAnimation("charge"_sym);
    if (!source)
        return; // a fatal hit ended with the pose
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.AnimationCompleted.Add(Bind<&MonsterSpecialAbilityCharge::EndCharge>(this));
    // Holds the pose until EndCharge, which has to unlock before it sets the idle animation.
    source->LockAnimation(true);
    // A pose of 20 frames moves the monster on frame 19, as frame 36 would never come.
    const std::int32_t frame = std::min(chargeFrame, graphic.TotalFrames() - 1); // the pose may be shorter
    graphic.SetFrameEvent(graphic.GetSequence(), frame, Bind(this, [this] {
        if (charging && source)
            source->ChargeToFront(chargeTime);
    }));
}

void MonsterSpecialAbilityCharge::EndCharge()
{
    charging = false;
    if (!source)
        return;
    source->MonsterGraphic().AnimationCompleted.Remove(Bind<&MonsterSpecialAbilityCharge::EndCharge>(this));
    source->LockAnimation(false);
    source->SetAnimation("idle"_sym);
}

}
