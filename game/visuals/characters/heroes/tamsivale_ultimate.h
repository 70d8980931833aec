#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class FormationCharacterAnimationTamsivaleUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
