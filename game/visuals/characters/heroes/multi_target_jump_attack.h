#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Leaps from target to target, also to those that come meanwhile, and then home. Base of Drevaskel's base attack.
class FormationCharacterAnimationMultiTargetJumpAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    // Asked once for each target, before the leap to it.
    virtual AttackFrameSequence& GetAttackFrameSequence(std::int32_t index, bool isLast);

    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;
    void AttackAnimationSequenceComplete(AttackFrameSequence&) override;
    void DoHits(TargetList&) override;
    void DoDamage(TargetList&) override;
    bool ShouldApplyEffect(EffectKey&) const override; // "for_animation_seq"

    Ref<TargetInfo> currentTarget; // may be none
    std::int32_t currentTargetIndex = 0;

private:
    void Aim(std::int32_t index);
    void LeapToFirst();
    void Leap(const JumpOptions&);
    void Attack();
    void JumpHome();
    void Finish();

    Ref<AttackFrameSequence> currentFrames;
    engine::SimpleTimer jumpTimer;
};

}
