#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Gusts of wind blow over the whole battlefield, and something flies from his hand to its right edge. What that does
// stands in the attack's "projectile_details".
class FormationCharacterAnimationOlvardUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Blow();
    void Shoot();
};

}
