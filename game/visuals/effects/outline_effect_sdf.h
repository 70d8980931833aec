#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// An outline with smooth edges, up to eight pixels wide.
// Nothing in the game makes one yet.
class OutlineEffectSDF : public engine::LiveEffect
{
public:
    OutlineEffectSDF();
    Color OutlineColor = Color::White;
    float Passes = 1; // width in pixels

protected:
    void UpdateEffect(float elapsed) override;
    void PassStarting(std::int32_t pass, platform::Material&, platform::Texture& original) override;
};

}
