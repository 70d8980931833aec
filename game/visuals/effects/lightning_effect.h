#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class LightningEffect : public engine::LiveEffect
{
public:
    float ApplyPercent = 0;
};

}
