#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class LightFlashEffect : public engine::LiveEffect
{
public:
    float ApplyPercent = 0; // 0: nothing
};

}
