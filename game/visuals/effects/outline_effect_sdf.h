#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class OutlineEffectSDF : public engine::LiveEffect
{
public:
    Color OutlineColor;
    float Passes = 0;
};

}
