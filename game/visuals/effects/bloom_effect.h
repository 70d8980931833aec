/*
 * Declares a live effect, tuned by a radius and an intensity, that hooks into the timed update and
 * each pass's start.
 */
#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Lets bright parts shine over their edges.
class BloomEffect : public engine::LiveEffect
{
public:
    BloomEffect();
    float Radius = 5;
    float BloomIntensity = 1.25f;

protected:
    void UpdateEffect(float elapsed) override;
    void PassStarting(std::int32_t pass, platform::Material&, platform::Texture& original) override;
};

}
