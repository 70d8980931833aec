/*
 * Holds one layer's multipliers by source, without keeping the sources alive.
 */
#pragma once

#include "game/app/instance/time_scale.h"
#include "game/defs/effects/i_effect_source.h"

namespace game
{

class TimeScaleData : public TimeScale
{
public:
    Dictionary<Weak<IEffectSource>, float> Multipliers;
};

}
