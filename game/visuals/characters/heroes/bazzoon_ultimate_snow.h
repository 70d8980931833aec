#pragma once

#include "game/visuals/characters/heroes/bazzoon_ultimate.h"

namespace game
{

// It snows, and he throws a ball at each monster, which slows it.
class FormationCharacterAnimationBazzoonUltimateSnow : public FormationCharacterAnimationBazzoonUltimate
{
public:
    using FormationCharacterAnimationBazzoonUltimate::FormationCharacterAnimationBazzoonUltimate;

protected:
    void Cast() override;
};

}
