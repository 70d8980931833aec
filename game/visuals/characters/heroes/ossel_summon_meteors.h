#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Only tells that meteors are called; his ability does the rest.
class FormationCharacterAnimationOsselSummonMeteors : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
};

}
