#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// In the middle of it she gets her soul coin.
class FormationCharacterAnimationVorrissaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void PowerUp();
};

}
