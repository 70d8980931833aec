#pragma once

#include "game/visuals/characters/heroes/bazzoon_ultimate.h"

namespace game
{

// A tornado sweeps over the field in the rain, and pushes back each monster that it passes.
class FormationCharacterAnimationBazzoonUltimateTornado : public FormationCharacterAnimationBazzoonUltimate
{
public:
    using FormationCharacterAnimationBazzoonUltimate::FormationCharacterAnimationBazzoonUltimate;

protected:
    void Cast() override;
};

}
