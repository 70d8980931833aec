#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class OutlineEffect : public engine::LiveEffect
{
public:
    OutlineEffect();
    Color OutlineColor = Color::White;
    float Passes = 1; // width in pixels
    float AlphaCutoff = 0; // what is more transparent gets no outline

protected:
    void UpdateEffect(float elapsed) override;
};

}
