#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class BloomEffect : public engine::LiveEffect
{
public:
    float Radius = 0;
    float BloomIntensity = 0;
};

}
