/*
 * Declares an attack whose Start plays the figure's sequence and has Light called at the shoot
 * frame.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Lights fireworks.
class FormationCharacterAnimationPobbinUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

private:
    void Light();
};

}
