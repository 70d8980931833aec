#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class EruptingEarth
{
public:
    // Go with its pool.
    static void Create(OstvarsGameController&, IEffectSource*, Vector2, float radius, float seconds, float interval);
};

}
