#pragma once

#include "game/visuals/effects/snow_effect.h"

namespace game
{

// Snow that doesn't lie.
class SnowingOnlyEffect : public SnowEffect
{
public:
    SnowingOnlyEffect() : SnowEffect(GroundSnow::None) { }
};

}
