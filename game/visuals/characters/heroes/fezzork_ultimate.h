/*
 * Extends the common attack animation at three points, its start, its damage and its end, and
 * keeps no state of its own.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Strikes his targets, and charges his armor.
class FormationCharacterAnimationFezzorkUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;
};

}
