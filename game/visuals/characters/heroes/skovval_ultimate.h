#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Shoots several arrows at the first target, each of which deals all of the damage.
class FormationCharacterAnimationSkovvalUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void FireArrow(Vector2 offset);
};

}
