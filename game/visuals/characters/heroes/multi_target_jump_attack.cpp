/*
 * Leaps from target to target and plays an attack at each. Aim picks the target and its frames,
 * Leap sets jumpTimer, the timer starts Attack, and the end of that sequence either aims at the
 * next target or jumps home. Aim has to run before Leap and Attack, which read what it sets.
 * Targets that turn up during the chain are appended, so it goes on until the list is used up.
 * Finish then plays the cooldown, if there is one, and completes the attack.
 */
#include "game/visuals/characters/heroes/multi_target_jump_attack.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float speed = 6400;

}

void FormationCharacterAnimationMultiTargetJumpAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    for (const Ref<TargetInfo>& target : targets)
        AnnounceDamage(*target);
    Aim(0);
    Graphic().SetSequence(sequencesDef->Charge());
    Graphic().gotoAndPlay(0);
    if (const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence)
        DoAnimationSequence(*powerUp, Bind(this, [this] { LeapToFirst(); }), false, "powerup_");
    else
        LeapToFirst();
}

AttackFrameSequence& FormationCharacterAnimationMultiTargetJumpAttack::GetAttackFrameSequence(
    std::int32_t index, bool isLast)
{
    return attackDef->AnimationInfo()->GetAttackFrameSequence(index, isLast);
}

void FormationCharacterAnimationMultiTargetJumpAttack::Aim(std::int32_t index)
{
    const auto count = static_cast<std::int32_t>(targets.size());
    currentTargetIndex = index;
    currentTarget = index < count ? targets[static_cast<std::size_t>(index)] : nullptr;
    // Set even with no target, as Attack plays these frames anyway. isLast can hold from the
    // second target on: of three, index 2 is the last, but a sole target at index 0 is not.
    currentFrames = &GetAttackFrameSequence(index, index > 0 && index == count - 1);
}

void FormationCharacterAnimationMultiTargetJumpAttack::LeapToFirst()
{
    ShowProgress(jumpTimer, attackDef->AnimationInfo()->JumpOutSequence);
    AddDustPuff(false); // also if there is nobody to leap to
    Leap({.ShowBlur = true, .ShowDust = false});
}

void FormationCharacterAnimationMultiTargetJumpAttack::Leap(const JumpOptions& look)
{
    Vector2 to = character->Position();
    float seconds = 1;
    if (currentTarget && currentTarget->Target) {
        const MonsterTarget& struck = *currentTarget->Target;
        // Timed by the horizontal distance to the target itself: 640 away takes 0.1 seconds. With
        // nobody to leap to, the character stays in place for the full second set above.
        seconds = std::abs(to.x - struck.X()) / speed;
        to = BesideTarget(struck,
            {static_cast<float>(currentFrames->TargetOffsetX), static_cast<float>(currentFrames->TargetOffsetY)});
    }
    JumpOptions options = look;
    options.Seconds = seconds;
    JumpTo(to, speed, 0, options);
    // The timer and not the arrival starts the attack, so the chain also goes on when there was no
    // target.
    StartTimer(jumpTimer, seconds, Bind(this, [this] { Attack(); }));
}

void FormationCharacterAnimationMultiTargetJumpAttack::Attack()
{
    DoAnimationSequence(*currentFrames,
        Bind<&FormationCharacterAnimationMultiTargetJumpAttack::AttackAnimationSequenceComplete>(this),
        currentTarget.Get());
}

void FormationCharacterAnimationMultiTargetJumpAttack::DoHits(TargetList& struck)
{
    if (currentTarget)
        UpdateAOETargets(struck, *currentTarget);
    FormationCharacterAnimationAttack::DoHits(struck);
}

void FormationCharacterAnimationMultiTargetJumpAttack::DoDamage(TargetList& struck)
{
    if (currentTarget)
        UpdateAOETargets(struck, *currentTarget);
    FormationCharacterAnimationAttack::DoDamage(struck);
    if (const float seconds = attackDef->AnimationInfo()->ShakeOnHit; seconds > 0)
        ShakeScreen(25, seconds);
    DealDamageToAll(struck);
    // The damage may have ended the attack.
    if (attackInstance)
        DoDamageFinished();
}

bool FormationCharacterAnimationMultiTargetJumpAttack::ShouldApplyEffect(EffectKey& key) const
{
    // Without the entry the value falls back to the current index, so the effect applies at each
    // target; with 2 it applies at the third alone.
    return SafeRead::Int(key.Data(), "for_animation_seq"_sym, currentTargetIndex) == currentTargetIndex;
}

void FormationCharacterAnimationMultiTargetJumpAttack::AttackAnimationSequenceComplete(AttackFrameSequence&)
{
    Graphic().ClearFrameEvents();
    Graphic().SetStopAtEnd(false);
    // Comes before the count is compared below, so a target found now prolongs the chain.
    if (targetSource)
        for (const Ref<TargetInfo>& found : targetSource->GetNewTargets()) {
            AnnounceDamage(*found);
            targets.push_back(found);
        }
    // With an empty list the first attack was played at index 0 for nobody. A target found since
    // then sits at that index, so going on to 1 would skip it.
    const std::int32_t next = currentTarget ? currentTargetIndex + 1 : 0; // nobody was there yet
    if (next >= static_cast<std::int32_t>(targets.size()))
        return JumpHome();
    Aim(next);
    ShowProgress(jumpTimer, nullptr); // only of the first leap
    Leap({.ShowDust = false});
}

void FormationCharacterAnimationMultiTargetJumpAttack::JumpHome()
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (!info.ReturnToFormation)
        return Finish();
    constexpr float part = 1.f / 3; // of the time that a leap of this length takes, and of the frames that are shown
    // 1920 away would take 0.3 seconds, so the way home takes 0.1.
    const float seconds = std::abs(character->DefaultPosition.x - character->X()) / speed * part;
    JumpTo(character->DefaultPosition, speed, 100,
        {.OnArrived = WhileRunning([this] { Finish(); }), .ShowDust = false, .Seconds = seconds, .PlaySound = false});
    ShowProgress(jumpTimer, info.JumpBackSequence, part);
    // Does nothing at its end. It drives the frames shown above, while OnArrived calls Finish.
    StartTimer(jumpTimer, seconds, {});
}

void FormationCharacterAnimationMultiTargetJumpAttack::Finish()
{
    jumpTimer.Stop();
    if (const Ref<AttackFrameSequence>& coolDown = attackDef->AnimationInfo()->CooldownSequence)
        DoAnimationSequence(*coolDown, Bind(this, [this] { Complete(); }), false, "cooldown_");
    else
        Complete();
}

void FormationCharacterAnimationMultiTargetJumpAttack::Deactivate(bool finished)
{
    Graphic().AnimationCompleted = nullptr;
    // Also covers an attack broken off in mid-leap and one that doesn't return to formation by
    // itself.
    character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
