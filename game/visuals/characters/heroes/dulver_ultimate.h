#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only shows it; his ability does the rest.
class FormationCharacterAnimationDulverUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
