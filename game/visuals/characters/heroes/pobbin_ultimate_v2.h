#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only the figure: the ability "pobbin_ult_handler" lights the fireworks.
class FormationCharacterAnimationPobbinUltimateV2 : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
