#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Nothing in the game makes one yet. The constructor and Setup have no bodies.
class HeroHealthHandler : public base::Object
{
public:
    explicit HeroHealthHandler(Hero&);
    void Setup(EffectKeyCollection&);
};

}
