/*
 * An attack that is over before Start returns, so it takes up no time.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Shows nothing: his ability does it all.
class FormationCharacterAnimationPazzuUltimateV2 : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun& run) override
    {
        // Comes first, as Complete ends the attack that this sets up.
        FormationCharacterAnimationAttack::Start(run);
        Complete();
    }
};

}
