#pragma once

#include "game/visuals/characters/heroes/multi_target_jump_attack.h"

namespace game
{

class FormationCharacterAnimationDrevaskelBase : public FormationCharacterAnimationMultiTargetJumpAttack
{
public:
    using FormationCharacterAnimationMultiTargetJumpAttack::FormationCharacterAnimationMultiTargetJumpAttack;
    void Start(const AttackRun&) override;
};

}
