#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Deals an attack's damage to monsters that it strikes once each, also after its figure's run.
class SingleHits
{
public:
    bool Strike(HeroAttackInstance&, MonsterTarget&, Quad damage); // false: it missed

private:
    std::int32_t struck = 0;
};

}
