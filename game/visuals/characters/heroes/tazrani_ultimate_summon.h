#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Calls the imps of her ability. Then the other ultimate has its turn.
class FormationCharacterAnimationTazraniUltimateSummon : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
};

}
