#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// The usual melee attack: power up, leap, strike, home. Base of the ultimates of Vostrag, Lindrow and Tobrand.
class FormationCharacterAnimationJumpAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    virtual void Jump(bool useChargeSequence);
    virtual void JumpDone();
    virtual void StartJumpBack();
    void CheckComplete(); // cool down, then complete
    bool IsInPowerUpSequence() const;

    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;
    void AttackAnimationSequenceComplete(AttackFrameSequence&) override;
    void DoHits(TargetList&) override;
    void DoDamage(TargetList&) override;
    // Besides the usual keys "jump_back".
    void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {}) override;
    using FormationCharacterAnimationAttack::AddFrameEvent;

    Ref<TargetInfo> target; // may be none
    Vector2 startLoc; // where the way home ends
    Vector2 endLoc;
    float jumpTime = 1.5f; // seconds that the last jump took
    bool reverseSideJump = false;
    bool jumpCenter = false;
    bool jumpBack = true;
    bool fadeBack = false;
    bool powerupAfterJump = false;
    Callbacks<void()> OnJumpBack;

private:
    void AimAtFirst();
    void RefreshTargets(TargetList&);
    void Attack();
    void FadeBack();

    engine::SimpleTimer jumpTimer;
    engine::SimpleTimer jumpBackTimer;
};

}
