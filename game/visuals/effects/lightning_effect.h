#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Brightens light parts and darkens all others.
class LightningEffect : public engine::LiveEffect
{
public:
    LightningEffect();
    float ApplyPercent = 1.02f; // 0: nothing

protected:
    void UpdateEffect(float elapsed) override;
};

}
