#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Added with node->AddLiveEffect(effect); their properties are public fields.
class FlashEffect : public engine::LiveEffect
{
public:
    void SetColor(const Color&);
    void SetPercent(float);
    float MaxFadePercent = 0;
    void FadeIn(float seconds, Callback<void()> done = {});
    void FadeOut(float seconds, Callback<void()> done = {});
    Color TargetColor;
    float ApplyPercent = 0;
};

}
