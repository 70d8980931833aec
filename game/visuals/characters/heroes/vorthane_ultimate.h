#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Shows nothing: his abilities act when the attack has ended.
class FormationCharacterAnimationVorthaneUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
