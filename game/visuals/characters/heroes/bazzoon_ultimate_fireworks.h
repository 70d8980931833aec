#pragma once

#include "game/visuals/characters/heroes/bazzoon_ultimate.h"

namespace game
{

// A firework flashes, hurts and stuns all monsters, and leaves fog.
class FormationCharacterAnimationBazzoonUltimateFireworks : public FormationCharacterAnimationBazzoonUltimate
{
public:
    using FormationCharacterAnimationBazzoonUltimate::FormationCharacterAnimationBazzoonUltimate;

protected:
    void Cast() override;
};

}
