#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Plays his ultimate pose. Then the ability "gaskol_shadow_mastiff" gives him its form.
class FormationCharacterAnimationGaskolUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
