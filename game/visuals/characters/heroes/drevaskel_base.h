#pragma once

#include "game/visuals/characters/heroes/multi_target_jump_attack.h"

namespace game
{

// Strikes harder, with the second sequence, where a sneak attack is possible.
class FormationCharacterAnimationDrevaskelBase : public FormationCharacterAnimationMultiTargetJumpAttack
{
public:
    using FormationCharacterAnimationMultiTargetJumpAttack::FormationCharacterAnimationMultiTargetJumpAttack;
    void Start(const AttackRun&) override;

protected:
    AttackFrameSequence& GetAttackFrameSequence(std::int32_t index, bool isLast) override;

private:
    Quad baseDamage;
    bool hurried = false; // in this run
};

}
