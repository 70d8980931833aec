#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only a pose: what the ultimate does is an ability.
class FormationCharacterAnimationSevrithUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
};

}
