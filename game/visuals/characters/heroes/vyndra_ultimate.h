#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Vyndra spreads her wings, burning ones if she can, and sends out a ring of light.
class FormationCharacterAnimationVyndraUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    class LightRing;
    class PlainWings;

    void SpreadWings();

    Weak<PlainWings> wings; // of the last run
};

}
