#pragma once

#include "game/visuals/characters/heroes/jump_attack.h"

namespace game
{

class FormationCharacterAnimationVostragUltimate : public FormationCharacterAnimationJumpAttack
{
public:
    using FormationCharacterAnimationJumpAttack::FormationCharacterAnimationJumpAttack;
    void Start(const AttackRun&) override;
};

}
