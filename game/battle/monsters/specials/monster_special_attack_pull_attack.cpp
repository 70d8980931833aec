/*
 * Pulls a hero to the monster, hits him and sends him back, with two animations side by side: the
 * monster's pose and the hero's flight, played by an animator. CompletedAnimation ends the attack
 * when the pose is over, and HeroIsBack ends it after the flight unless the pose is still playing.
 * A hero who makes his saving throw is hit without being pulled, and the attack then lasts as long
 * as the dodged pose. Finish detaches the listeners and reports the end.
 */
#include "game/battle/monsters/specials/monster_special_attack_pull_attack.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t pulledSequence = 2, dodgedSequence = 3;
// The flight takes 1 second in all: the hit lands after 0.4 + 0.2 = 0.6, followed by the pause and
// the way back.
constexpr float grabTime = 0.4f, pullTime = 0.2f, pauseTime = 0.2f, returnTime = 0.2f;

}

MonsterSpecialAttackPullAttack::MonsterSpecialAttackPullAttack()
    : heroAnimator(New<engine::DrawableAnimator>(Bind<&MonsterSpecialAttackPullAttack::HeroIsBack>(this)))
{
}

bool MonsterSpecialAttackPullAttack::ActivateMelee(const Json& details)
{
    // An escort loses his health inside this condition, which ends the attack before the saving
    // throw.
    if (!HasFighters() || !HeldHero::CanHold(*target) || HitEscort()) {
        CallOnDone();
        return true;
    }
    if (TargetResists(details)) {
        HitTarget();
        if (source) // it may die of its hit
            PlaySequence(dodgedSequence);
        return true;
    }
    SetupAnimation(details);
    held.Hold(*controller, *source, *target);
    PlaySequence(pulledSequence);
    const auto condition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    heroAnimator->StartAnimation(condition, condition);
    listen(controller->ActiveCampaign().EventDispatcher().AreaChanged,
        Bind<&MonsterSpecialAttackPullAttack::Finish>(this));
    return true;
}

void MonsterSpecialAttackPullAttack::SetupAnimation(const Json& details)
{
    using PlayMode = engine::DrawableAnimator::PlayMode;
    const FormationSlot& slot = *target->Slot();
    const AnimationSequencesDef& poses = slot.HeroGraphic().AniFrames();
    const Vector2 start = slot.SlotBasePosition();
    // Fixed at activation: a monster at (900, 600) with offsets of -80 and 0 pulls the hero to
    // (820, 600), even if it moves afterwards.
    const Vector2 destination = source->Position()
        + Vector2{
            SafeRead::Float(details, "destination_offset_x"_sym), SafeRead::Float(details, "destination_offset_y"_sym)};
    const float damageMod = SafeRead::Float(details, "damage_mod"_sym, 1);
    const auto fly = [this](Vector2 from, Vector2 to) {
        return Bind(this,
            [=](engine::Drawable& node, float t) { node.SetPosition(from + (to - from) * std::clamp(t, 0.f, 1.f)); });
    };
    engine::DrawableAnimator& animator = *heroAnimator;
    animator.AppendActionLoadGraphic(target->HeroGraphic());
    animator.AppendActionPlayAnimationSeq(poses.Idle(), PlayMode::Repeating);
    animator.AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    animator.AppendActionSetPosition(slot.HeroGraphic().Position());
    animator.AppendActionSetScale(1);
    animator.AppendActionSetRotation(0);
    animator.AppendActionWaitDelay(grabTime);
    animator.AppendActionTween(fly(start, destination), pullTime, engine::SimpleTween::QuadEaseOut);
    animator.AppendActionPlayAnimationSeq(poses.GetHit(), PlayMode::Repeating);
    // Queued between the two flights, so the damage comes when the hero has arrived.
    animator.AppendAction(Bind(this, [this, damageMod] { HitTarget(damageMod); }), true);
    animator.AppendActionWaitDelay(pauseTime);
    animator.AppendActionPlayAnimationSeq(poses.Idle(), PlayMode::Repeating);
    animator.AppendActionTween(fly(destination, start), returnTime, engine::SimpleTween::QuadEaseOut);
}

void MonsterSpecialAttackPullAttack::PlaySequence(std::int32_t sequence)
{
    engine::Drawable& graphic = source->MonsterGraphic();
    // Lets the pose play once. CompletedAnimation turns this off again before it starts sequence
    // 0.
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted.Add(Bind<&MonsterSpecialAttackPullAttack::CompletedAnimation>(this));
    graphic.SetSequence(sequence);
    graphic.gotoAndPlay(0);
}

void MonsterSpecialAttackPullAttack::CompletedAnimation(engine::Drawable& graphic)
{
    graphic.SetStopAtEnd(false);
    graphic.SetSequence(0);
    graphic.gotoAndPlay(0);
    Finish();
}

// The monster's pose may last longer than the hero's flight. Its end ends the attack then.
void MonsterSpecialAttackPullAttack::HeroIsBack()
{
    const engine::Drawable* const graphic = source ? &source->MonsterGraphic() : nullptr;
    // A pose that has stopped or was replaced by another sequence isn't waited for, so the attack
    // ends here.
    if (graphic && graphic->GetSequence() == pulledSequence && graphic->isPlaying())
        held.Release();
    else
        Finish();
}

void MonsterSpecialAttackPullAttack::Finish()
{
    // The listener sits on the monster's graphic, so it can be removed only while the monster
    // exists.
    if (source)
        source->MonsterGraphic().AnimationCompleted.Remove(
            Bind<&MonsterSpecialAttackPullAttack::CompletedAnimation>(this));
    else if (!target)
        return;
    // Cleared before the animator is stopped, so that a call of HeroIsBack from there returns
    // early from Finish instead of reporting the end twice.
    source = nullptr;
    target = nullptr;
    listen.Clear();
    held.Release();
    heroAnimator->ForceFinish(false);
    heroAnimator->ForceRemoveFromParent();
    CallOnDone();
}

}
