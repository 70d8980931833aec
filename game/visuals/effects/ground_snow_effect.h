#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Lays snow on upper edges and light parts.
class GroundSnowEffect : public engine::LiveEffect
{
public:
    GroundSnowEffect();
    float SnowPercent = 0;

protected:
    void UpdateEffect(float elapsed) override;
};

}
