#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class QuompTrapBomb
{
public:
    static void Create(
        OstvarsGameController&, IEffectSource* owner, Vector2, float radius, float fuseDelay, Quad damage);
    static void CreateSmoke(engine::Drawable& layer, Vector2);
};

}
