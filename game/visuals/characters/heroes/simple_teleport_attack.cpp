/*
 * Plays one frame sequence during which the figure jumps beside its first target and later returns
 * to where it stood. Start fixes the target and both places, frame events move the figure through
 * StandAt, and DoDamage strikes the target kept since Start. StopInternal and CompleteInternal
 * both go through GoHome, so neither way of ending leaves the figure displaced or mirrored.
 */
#include "game/visuals/characters/heroes/simple_teleport_attack.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationSimpleTeleportAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    const Vector2 start = character->Position();
    Vector2 there = start;
    target = targets.empty() ? nullptr : targets.front();
    if (target) {
        AnnounceDamage(*target);
        if (target->Target)
            there = BesideTarget(
                *target->Target, {static_cast<float>(frames.TargetOffsetX), static_cast<float>(frames.TargetOffsetY)});
    }
    const std::int32_t sequence = DoAnimationSequence(frames, Bind(this, [this] { Complete(); }), target.Get());
    // The sequence may already have ended the run through its callback; events set after that
    // would stay on the figure.
    if (!Active())
        return;
    Graphic().SetFrameEvent(
        sequence, frames.TeleportToFrame, WhileRunning([this, there] { StandAt(there, -1); }), true);
    Graphic().SetFrameEvent(
        sequence, frames.TeleportFromFrame, WhileRunning([this, start] { StandAt(start, 1); }), true);
}

// A scaleX of -1 mirrors the figure while it is away, and 1 turns it back.
void FormationCharacterAnimationSimpleTeleportAttack::StandAt(Vector2 place, float scaleX)
{
    character->SetHeroPos(place, true);
    character->SetBaseScale(scaleX, {});
}

void FormationCharacterAnimationSimpleTeleportAttack::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    if (target && attackInstance)
        DealDamage(*target);
    // The blow can end the attack, so the instance is tested again before the finish is reported.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationSimpleTeleportAttack::StopInternal()
{
    Graphic().SetSequence(0);
    Graphic().gotoAndStop(0);
    GoHome();
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationSimpleTeleportAttack::CompleteInternal()
{
    GoHome();
    FormationCharacterAnimationAttack::CompleteInternal();
}

void FormationCharacterAnimationSimpleTeleportAttack::GoHome()
{
    // A run can stop between the two teleports, so pending events must go before place and scale
    // are reset.
    Graphic().ClearFrameEvents();
    Graphic().SetStopAtEnd(false);
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
}

}
