#pragma once

#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

class FormationCharacterAnimationMarvethUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }
};

}
