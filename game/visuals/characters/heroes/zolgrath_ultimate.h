#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class FormationCharacterAnimationZolgrathUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
