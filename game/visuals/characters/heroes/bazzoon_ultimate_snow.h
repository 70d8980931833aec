#pragma once

#include "game/visuals/characters/heroes/bazzoon_ultimate.h"

namespace game
{

// Bazzoon lets it snow and throws a ball at each monster, which slows it.
class FormationCharacterAnimationBazzoonUltimateSnow : public FormationCharacterAnimationBazzoonUltimate
{
public:
    using FormationCharacterAnimationBazzoonUltimate::FormationCharacterAnimationBazzoonUltimate;

protected:
    void Cast() override;
};

}
