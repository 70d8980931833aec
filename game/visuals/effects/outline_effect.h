#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class OutlineEffect : public engine::LiveEffect
{
public:
    Color OutlineColor;
    float Passes = 0;
    float AlphaCutoff = 0;
};

}
