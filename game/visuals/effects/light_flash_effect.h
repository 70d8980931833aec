#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Brightens light parts, as by a lightning nearby.
class LightFlashEffect : public engine::LiveEffect
{
public:
    LightFlashEffect();
    float ApplyPercent = 1.02f; // 0: nothing

protected:
    void UpdateEffect(float elapsed) override;
};

}
