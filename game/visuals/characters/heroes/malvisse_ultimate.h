#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class Nightfall;

// Strikes all targets in a sudden night.
class FormationCharacterAnimationMalvisseUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Strike();

    Ref<Nightfall> night; // none in headless parties
};

}
