#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Half of the figure's sequence; then the ability "varrathon_perfect_imitation" turns him into a monster.
class FormationCharacterAnimationVarrathonUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

}
