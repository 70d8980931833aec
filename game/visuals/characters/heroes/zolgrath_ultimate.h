#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only the figure: the ability "zolgrath_flame_tongue_sword_controller" does the rest at its end.
class FormationCharacterAnimationZolgrathUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
