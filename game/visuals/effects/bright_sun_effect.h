/*
 * Declares a full-screen effect in which one fade drives both the light and the tint.
 */
#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/effects/full_screen_effect.h"
#include "game/visuals/forward.h"

namespace game
{

// Warm light, stronger colours and golden sparkles.
class BrightSunEffect : public FullScreenEffect
{
public:
    BrightSunEffect();
    void Resize(std::int32_t width, std::int32_t height) override;

protected:
    void StartEffect(const Json& details) override;
    void StopEffect() override;

private:
    void Fade(float alpha);
    void Stopped();

    const Ref<engine::Drawable> light;
    const Ref<ParticleSystem> sparkles;
    const Ref<engine::BasicTintEffect> tint;
    engine::SimpleTween fadeTween;
    // Counts what a stop still waits for: the fade, and the sparkles if they were running.
    engine::CountWaiter waitForFinish;
};

}
