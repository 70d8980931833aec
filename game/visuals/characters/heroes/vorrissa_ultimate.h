#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class FormationCharacterAnimationVorrissaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
