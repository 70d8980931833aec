#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class GroundSnowEffect : public engine::LiveEffect
{
public:
    float SnowPercent = 0;
};

}
