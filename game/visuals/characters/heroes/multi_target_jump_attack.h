#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// From target to target. Base of Drevaskel's base attack.
class FormationCharacterAnimationMultiTargetJumpAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    virtual AttackFrameSequence& GetAttackFrameSequence(std::int32_t index, bool isLast);
    virtual void JumpToNextTarget();
    virtual void DoAttackAnimation();
    Ref<TargetInfo> currentTarget;
    std::int32_t currentTargetIndex = 0;
    Vector2 returnLoc;
    Vector2 startLoc;
    Vector2 endLoc;
    float jumpTime = 0;
};

}
