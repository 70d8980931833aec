/*
 * Declares an attack animation that changes only how a run starts and says yes when asked whether
 * the figure idles once stopped.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Ombrisca's spores burst while she plays her sequence.
class FormationCharacterAnimationOmbriscaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
};

}
