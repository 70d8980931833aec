/*
 * Charges at home, strikes the targets one by one from a place beside each, then returns home,
 * charges again and completes. Aim takes the next target and its place, Strike plays the attack
 * there, and HasStruck repeats both while targets are left. `next` is the index of the first
 * target not yet taken.
 */
#include "game/visuals/characters/heroes/backstab_attack.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationBackstabAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    next = 0;
    // `there` needs a value from the start, since Aim leaves it unchanged when there is no target
    // to stand beside.
    home = there = character->Position();
    Aim();
    Charge(Bind(this, [this] { Strike(); }));
}

void FormationCharacterAnimationBackstabAttack::Aim()
{
    // With an empty list the target is null, and the attack still plays, from the figure's own
    // place.
    target = next < targets.size() ? targets[next++] : nullptr;
    if (!target)
        return;
    AnnounceDamage(*target);
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (target->Target)
        there = BesideTarget(
            *target->Target, {static_cast<float>(info.TargetOffsetX()), static_cast<float>(info.TargetOffsetY())});
}

// A sequence of one frame is no pose.
void FormationCharacterAnimationBackstabAttack::Charge(Callback<void()> then)
{
    // The sequence is set before the frames are counted. The bool of the callback is ignored, so
    // the attack goes on even if the charge was cut short.
    Graphic().SetSequence(sequencesDef->Charge());
    if (Graphic().Loaded() && Graphic().TotalFrames() < 2)
        then();
    else
        PlayWithManagedCallback(
            Graphic(), sequencesDef->Charge(), Bind(this, [then = std::move(then)](bool) { then(); }));
}

void FormationCharacterAnimationBackstabAttack::Strike()
{
    striking = true;
    DoAnimationSequence(
        *attackDef->AnimationInfo()->AttackFrameSequences.front(), Bind(this, [this] { HasStruck(); }), target.Get());
    // If the sequence ended within the call, HasStruck may already have sent the figure home, and
    // this line would pull it back.
    if (striking) // one frame would have ended at once
        StandAt(there, -1);
}

void FormationCharacterAnimationBackstabAttack::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
    // Dealing the damage may have ended the attack and cleared the instance.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationBackstabAttack::HasStruck()
{
    striking = false;
    // New targets go to the end, so `next` stays valid: after two strikes it is 2, and one found
    // target makes the size 3 and brings a third strike.
    if (targetSource)
        for (const Ref<TargetInfo>& found : targetSource->GetNewTargets())
            targets.push_back(found);
    if (next < targets.size()) {
        Aim();
        Strike();
        return;
    }
    StandAt(home, 1);
    Charge(Bind(this, [this] { Complete(); }));
}

void FormationCharacterAnimationBackstabAttack::StandAt(Vector2 place, float scaleX)
{
    character->SetHeroPos(place, true);
    character->SetBaseScale(scaleX, {});
}

void FormationCharacterAnimationBackstabAttack::StopInternal()
{
    Graphic().SetSequence(0);
    Graphic().gotoAndStop(0);
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationBackstabAttack::Deactivate(bool finished)
{
    // Also tells a Strike that is still under way not to move the figure again.
    striking = false;
    target = nullptr;
    // Removes the frame events and stop flag from the graphic, which outlives this attack.
    Graphic().ClearFrameEvents();
    Graphic().SetStopAtEnd(false);
    // The attack may end while the figure still stands beside a monster.
    character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
