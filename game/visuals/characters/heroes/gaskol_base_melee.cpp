/*
 * Repeats a cycle of leap, strike and decision until the strikes are used up or no target is left,
 * then jumps home and completes. Targets are chosen afresh at the start and, with the upgrade,
 * whenever the first one has died. Each strike plays one sequence: a frame of it deals the damage
 * and notes kills, and its end decides what comes next. His base attacks are paused and he is
 * invincible from the start until deactivation undoes both.
 */
#include "game/visuals/characters/heroes/gaskol_base_melee.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationGaskolBaseMelee::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Leaves before anything is paused, so Deactivate finds no token and has nothing to undo.
    if (targets.empty())
        return Complete();
    hero = attackInstance->GetHero();
    pause = hero->PauseAttacks(AttacksPausedFlags::Base);
    hero->AddInvincibilitySource(*this);
    strikesLeft = SafeRead::Int(attackDef->AnimationInfo()->AllData, "base_num_of_attacks"_sym, 5);
    ChooseTargets();
}

bool FormationCharacterAnimationGaskolBaseMelee::IsHungry() const
{
    constexpr std::int32_t hungerForBlood = 6989;
    return hero && hero->IsUpgradePurchased(hungerForBlood);
}

void FormationCharacterAnimationGaskolBaseMelee::ChooseTargets()
{
    // Withdraws what was announced for the former targets before the list that knows them is
    // emptied.
    for (const Ref<TargetInfo>& former : targets)
        former->Unqueue();
    targets.clear();
    if (targetSource) {
        // A target forced on the source earlier would otherwise outlive its use and stand in the
        // way of a new choice.
        targetSource->OverrideAttackTarget.reset();
        targetSource->Reset();
        targetSource->UpdateTargetList();
        targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    }
    AnnounceStrike();
    Leap();
}

void FormationCharacterAnimationGaskolBaseMelee::AnnounceStrike()
{
    for (const Ref<TargetInfo>& target : targets)
        AnnounceDamage(*target);
}

void FormationCharacterAnimationGaskolBaseMelee::Leap()
{
    // Only the first target decides where he leaps, so without it, or when it is dead, he goes
    // home.
    if (targets.empty() || !targets.front()->Target->IsAlive())
        return LeapBack();
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const Vector2 offset{static_cast<float>(info.TargetOffsetX()), static_cast<float>(info.TargetOffsetY())};
    JumpTo(targets.front()->Target->Position() + offset, 6400, 0,
        {.ShowBlur = true, .OnArrived = WhileRunning([this] { Strike(); }), .SpeedIn2D = true});
}

void FormationCharacterAnimationGaskolBaseMelee::LeapBack()
{
    JumpToDefault(WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationGaskolBaseMelee::Strike()
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    AttackFrameSequence& frames = *info.AttackFrameSequences.front();
    const std::int32_t sequence = usesOtherHand ? sequencesDef->AttackB() : sequencesDef->Attack();
    usesOtherHand = !usesOtherHand;
    hasKilled = false;
    // The last strike used the other hand's sequence, and its events are still on the graphic.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, info.DamageFrame(), WhileRunning([this] { Hit(); }));
    AddFrameEvents<Ref<EffectDef>>(&frames, sequence, frames.EffectFrames,
        Bind(this, [this](std::string_view key, const Ref<EffectDef>& effect) { ApplyAnimationEffect(key, *effect); }));
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this] { Struck(); }));
}

void FormationCharacterAnimationGaskolBaseMelee::Hit()
{
    DoDamage(targets);
    ShakeOnHit();
    // Goes through a copy, since the consequences of a hit may change the list.
    for (const Ref<TargetInfo>& struck : TargetList(targets)) {
        if (!attackInstance) // what a hit brings about may end the attack
            return;
        const bool unique = ShouldDoTargetUniqueHit(*struck->Target);
        // One kill among several targets is enough to mark the strike, so the results are gathered
        // rather than overwritten.
        hasKilled
            |= attackInstance
                   ->DamageMonsterTarget(struck, dmg, unique ? attackDef->AnimationInfo()->UniqueHitMultiplier : 0)
                   .Killed;
    }
    DoDamageFinished();
}

void FormationCharacterAnimationGaskolBaseMelee::Struck()
{
    // With the upgrade a killing strike costs nothing. Of 5 strikes, a miss or a mere wound leaves
    // 4, and a kill after that still leaves 4. Without the upgrade each strike counts.
    if (!hasKilled || !IsHungry())
        --strikesLeft;
    if (strikesLeft <= 0)
        return LeapBack();
    // The first target decides again: while it lives he strikes from where he stands, and the
    // damage has to be announced anew for each strike.
    if (!targets.empty() && targets.front()->Target->IsAlive()) {
        AnnounceStrike();
        Strike();
    } else if (IsHungry())
        ChooseTargets();
    else
        LeapBack();
}

void FormationCharacterAnimationGaskolBaseMelee::Deactivate(bool finished)
{
    // Taking the token out makes a second call harmless: attacks are resumed and the invincibility
    // removed once for each start.
    const std::optional<std::uint32_t> ended = std::exchange(pause, {});
    if (hero && ended) {
        hero->ResumeAttacks(*ended);
        hero->RemoveInvincibilitySource(*this);
    }
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
