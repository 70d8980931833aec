#pragma once

#include "game/visuals/characters/heroes/ranged_attack.h"

namespace game
{

// An ordinary shot, under a type of its own.
class FormationCharacterAnimationYsvelUltimate : public FormationCharacterAnimationRangedAttack
{
public:
    using FormationCharacterAnimationRangedAttack::FormationCharacterAnimationRangedAttack;
};

}
