#pragma once

#include "game/visuals/characters/heroes/ranged_attack.h"

namespace game
{

class FormationCharacterAnimationVassiloraUltimate : public FormationCharacterAnimationRangedAttack
{
public:
    using FormationCharacterAnimationRangedAttack::FormationCharacterAnimationRangedAttack;
    void Start(const AttackRun&) override;
};

}
