#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only the figure: the ability "pesk_selvhara" calls his ally.
class FormationCharacterAnimationPeskUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
};

}
