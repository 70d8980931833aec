#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class BlurEffect : public engine::LiveEffect
{
public:
    BlurEffect(bool fullScreen, float intensity);
    float Radius = 0;
};

}
