/*
 * Carries a melee attack from power up to cool down, steered by switches in the animation data.
 * Start reads them and picks the first target, Jump works out the landing place, and a timer as
 * long as the leap leads to the strike. Afterwards StartJumpBack chooses between leaping home,
 * fading in there, and staying, and these paths meet in CheckComplete. The target may be missing
 * throughout; he then leaps without aiming. Subclasses replace single steps, so the steps call
 * each other through the virtual methods.
 */
#include "game/visuals/characters/heroes/jump_attack.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr float offScreen = -100;

// The field is as wide as the screen only at a height of 1080.
float BeyondRightEdge(const FormationCharacter& character)
{
    return character.GameController().PlayAreaRect().PlayArea().Right() + 150;
}

}

void FormationCharacterAnimationJumpAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    target = nullptr;
    startLoc = character->DefaultPosition;
    OnJumpBack = nullptr;
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    reverseSideJump = SafeRead::Bool(info.AllData, "reverse"_sym);
    powerupAfterJump = SafeRead::Bool(info.AllData, "powerup_after_jump"_sym);
    fadeBack = SafeRead::Bool(info.AllData, "fade_back_in"_sym);
    // Fading back and leaping back exclude each other.
    jumpBack = !fadeBack;
    jumpCenter = SafeRead::Bool(info.AllData, "jump_center"_sym);
    // If the targets are to be refreshed before the leap, aiming waits for Jump, so that no damage
    // is announced for a target that is about to be dropped.
    if (!SafeRead::Bool(info.AllData, "refresh_damage_targets_pre_jump"_sym))
        AimAtFirst();

    // The argument says whether the leap has to show the charge pose. It needn't right after a
    // power up.
    if (!info.PowerUpSequence || powerupAfterJump)
        Jump(true);
    else
        DoAnimationSequence(
            *info.PowerUpSequence, Bind(this, [this] { Jump(false); }), info.PowerUpSequence->Repeat, "powerup_");
}

void FormationCharacterAnimationJumpAttack::AimAtFirst()
{
    // The first target decides where he lands and around which monster the area is filled.
    target = targets.empty() ? nullptr : targets.front();
    if (target)
        AnnounceDamage(*target);
}

void FormationCharacterAnimationJumpAttack::RefreshTargets(TargetList& list)
{
    if (!targetSource)
        return;
    // What was queued for the old targets has to be taken back before the list forgets them.
    for (const Ref<TargetInfo>& old : list)
        old->Unqueue();
    targetSource->UpdateTargetList();
    list.assign(targetSource->Targets().begin(), targetSource->Targets().end());
}

bool FormationCharacterAnimationJumpAttack::IsInPowerUpSequence() const
{
    // Without the first check, an attack with no power up and no running sequence would compare
    // none with none and say yes.
    return RunningAttackSequence() && RunningAttackSequence() == attackDef->AnimationInfo()->PowerUpSequence;
}

void FormationCharacterAnimationJumpAttack::Jump(bool useChargeSequence)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (SafeRead::Bool(info.AllData, "refresh_damage_targets_pre_jump"_sym)) {
        RefreshTargets(targets);
        AimAtFirst();
    }
    if (SafeRead::Bool(info.AllData, "no_jump"_sym)) {
        // He never left his place, so there is no leap home. The strike follows at once.
        jumpBack = false;
        Attack();
        return;
    }

    if (info.JumpPoint == MeleeJumpPoint::FromOffScreen)
        character->SetX(offScreen);
    const bool aims = target && target->Target;
    const Vector2 offset = {static_cast<float>(info.TargetOffsetX()), static_cast<float>(info.TargetOffsetY())};
    endLoc = startLoc;
    // The reverse leap comes before the leap to the centre, and that before the target. Without a
    // target the reverse leap starts beyond the right edge and lands at his own place.
    if (reverseSideJump) {
        character->SetX(BeyondRightEdge(*character));
        if (aims)
            endLoc = BesideTarget(*target->Target, offset + Vector2{180, 0}); // on its other side
    } else if (jumpCenter) {
        endLoc = BeforeFormation();
    } else if (aims) {
        endLoc = BesideTarget(*target->Target, offset);
    }
    // The time returned also sets the timer below, so JumpDone comes as he lands.
    jumpTime = JumpTo(endLoc, 6400, SafeRead::Float(info.AllData, "jump_height"_sym),
        {.ShowBlur = true, .MatchDirection = reverseSideJump});

    // A jump out sequence of its own replaces the charge pose.
    if (useChargeSequence && !info.JumpOutSequence) {
        Graphic().SetSequence(sequencesDef->Charge());
        Graphic().gotoAndPlay(0);
    }
    ShowProgress(jumpTimer, info.JumpOutSequence);
    StartTimer(jumpTimer, jumpTime, Bind(this, [this] { JumpDone(); }));
}

void FormationCharacterAnimationJumpAttack::JumpDone()
{
    const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence;
    if (powerUp && powerupAfterJump)
        DoAnimationSequence(*powerUp, Bind(this, [this] { Attack(); }), powerUp->Repeat, "powerup_");
    else
        Attack();
}

void FormationCharacterAnimationJumpAttack::Attack()
{
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(),
        Bind<&FormationCharacterAnimationJumpAttack::AttackAnimationSequenceComplete>(this), &targets);
}

void FormationCharacterAnimationJumpAttack::DoHits(TargetList& struck)
{
    // Monsters move during the sequence, so the area around the target is filled again just before
    // the hits.
    if (target)
        UpdateAOETargets(targets, *target);
    FormationCharacterAnimationAttack::DoHits(struck);
}

void FormationCharacterAnimationJumpAttack::DoDamage(TargetList& struck)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // The refresh replaces the very list that is dealt damage below, so it has to come first.
    if (SafeRead::Bool(info.AllData, "refresh_damage_targets_at_hit"_sym))
        RefreshTargets(struck);
    FormationCharacterAnimationAttack::DoDamage(struck);
    ShakeOnHit();
    if (target)
        UpdateAOETargets(targets, *target);
    DealDamageToAll(struck);
    // Dealing the damage may end the attack, and then there is nothing left to finish.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationJumpAttack::AttackAnimationSequenceComplete(AttackFrameSequence&)
{
    // The charge pose has to run on for the whole way home instead of halting at its last frame.
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(sequencesDef->Charge());
    Graphic().gotoAndPlay(0);
    StartJumpBack();
}

void FormationCharacterAnimationJumpAttack::StartJumpBack()
{
    // The callbacks are taken out before they run, so they run once and may add new ones.
    const auto leaves = std::exchange(OnJumpBack, {});
    leaves();
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (info.ReturnToFormation && jumpBack) {
        // The way home ends where the leap began: at his place, left of the screen, or beyond the
        // right edge. In the last two cases he is put at his place only by Deactivate.
        startLoc = character->DefaultPosition;
        if (info.JumpPoint == MeleeJumpPoint::FromOffScreen)
            startLoc.x = offScreen;
        if (reverseSideJump)
            startLoc.x = BeyondRightEdge(*character);
        jumpTime = JumpTo(startLoc, SafeRead::Float(info.AllData, "jump_back_speed"_sym, 10000),
            SafeRead::Float(info.AllData, "jump_height"_sym, 100),
            {.OnArrived = Bind<&FormationCharacterAnimationJumpAttack::CheckComplete>(this)});
        // The leap may already have ended the attack. This timer has no callback, since it only
        // paces the sequence and the arrival goes on to CheckComplete.
        if (info.JumpBackSequence && Active()) {
            ShowProgress(jumpBackTimer, info.JumpBackSequence);
            StartTimer(jumpBackTimer, jumpTime, {});
        }
    } else if (info.ReturnToFormation && fadeBack) {
        FadeBack();
    } else {
        CheckComplete();
    }
}

void FormationCharacterAnimationJumpAttack::FadeBack()
{
    FormationSlot* slot = character->ParentSlot();
    if (!slot) {
        CheckComplete();
        return;
    }
    // He vanishes, is moved unseen, and comes back within a second. With a default alpha of 0.8 he
    // has 0.4 at half time. The hero is looked up anew in each step, because the slot may have
    // lost him.
    slot->SetHeroAlpha(0);
    character->SetHeroPos(character->DefaultPosition, true);
    jumpTween.Init(Bind(this,
                       [slot](float part) {
                           const Hero* hero = slot->GetHero();
                           slot->SetHeroAlpha((hero ? hero->DefaultAlpha : 1) * part);
                       }),
        SimpleTween::EaseLinear, 0, 1, 1);
    jumpTween.OnFinish = Bind(this, [this] { CheckComplete(); });
}

void FormationCharacterAnimationJumpAttack::CheckComplete()
{
    jumpBackTimer.Stop();
    const Ref<AttackFrameSequence>& coolDown = attackDef->AnimationInfo()->CooldownSequence;
    if (coolDown && Active())
        DoAnimationSequence(*coolDown, Bind(this, [this] { Complete(); }), false, "cooldown_");
    else
        Complete();
}

void FormationCharacterAnimationJumpAttack::AddFrameEvent(const AttackFrameSequence* frames, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    // This key names no frame but the moment when he sets off for home, so it is kept for
    // StartJumpBack. With the prefix "powerup_" the callback gets "powerup_jump_back".
    if (frame == "jump_back"_sym)
        OnJumpBack.Add(
            Bind(this, [callback = std::move(callback), key = base::Concat(prefix, "jump_back")] { callback(key); }));
    else
        FormationCharacterAnimationAttack::AddFrameEvent(frames, sequence, frame, std::move(callback), prefix);
}

void FormationCharacterAnimationJumpAttack::Deactivate(bool finished)
{
    Graphic().AnimationCompleted = nullptr;
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    // A stop during the fade would leave him half transparent.
    if (FormationSlot* const slot = character->ParentSlot(); slot && fadeBack)
        slot->SetHeroAlpha();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
