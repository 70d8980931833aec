#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/effects/full_screen_effect.h"
#include "game/visuals/forward.h"

namespace game
{

// Streaks of air and some rocks that the wind blows from right to left. It ends without a fade.
class WindEffect : public FullScreenEffect
{
public:
    WindEffect();
    void Resize(std::int32_t width, std::int32_t height) override;

protected:
    void StartEffect(const Json& details) override;
    void StopEffect() override;

private:
    void WaitForGust();
    void StartGust();
    void EndGust();
    void SetGust(float strength);

    const Ref<ParticleSystem> farWind;
    const Ref<ParticleSystem> wind;
    const Ref<ParticleSystem> rocks;
    engine::SimpleTween gustTween;
    engine::SimpleTimer gustTimer;
    Vector2 gust{100, 0}; // additional speed at full strength
};

}
