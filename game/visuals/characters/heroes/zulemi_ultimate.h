#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Zulemi only poses. Her attack controller does the rest.
class FormationCharacterAnimationZulemiUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
};

}
