#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

// Colours a node, at once or by a fade. A new fade ends the one that runs.
class FlashEffect : public engine::LiveEffect
{
public:
    FlashEffect();
    void SetColor(const Color& to) { TargetColor = to; }
    void SetPercent(float to) { ApplyPercent = to; }
    void FadeIn(float seconds, Callback<void()> done = {}); // from 0 to MaxFadePercent
    void FadeOut(float seconds, Callback<void()> done = {});
    float MaxFadePercent = 1;
    Color TargetColor = Color::White;
    float ApplyPercent = 1;

protected:
    void UpdateEffect(float elapsed) override;

private:
    engine::SimpleTween fade;
};

}
