#pragma once

#include "game/visuals/characters/heroes/zelka_ultimate.h"

namespace game
{

// The synergy of the Quessan heroes strengthens this one.
class FormationCharacterAnimationZelkaUltimateV2 : public FormationCharacterAnimationZelkaUltimate
{
public:
    using FormationCharacterAnimationZelkaUltimate::FormationCharacterAnimationZelkaUltimate;

protected:
    Quad GetBonus() const override;
};

}
