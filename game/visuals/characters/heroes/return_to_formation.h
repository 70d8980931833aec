#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Brings a figure home when its attack can't go on. The run has no targets.
class FormationCharacterAnimationReturnToFormation : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

private:
    void Arrived();
};

}
