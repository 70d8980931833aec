#pragma once

#include "game/visuals/characters/heroes/ranged_attack.h"

namespace game
{

// Shoots at the monster on which the heroes have put the most effects.
class FormationCharacterAnimationVassiloraUltimate : public FormationCharacterAnimationRangedAttack
{
public:
    using FormationCharacterAnimationRangedAttack::FormationCharacterAnimationRangedAttack;
    void Start(const AttackRun&) override;
};

}
