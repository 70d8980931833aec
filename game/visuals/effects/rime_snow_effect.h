#pragma once

#include "game/visuals/effects/snow_effect.h"

namespace game
{

// Snow that begins as a dense flurry and doesn't lie.
class RimeSnowEffect : public SnowEffect
{
public:
    RimeSnowEffect();
};

}
