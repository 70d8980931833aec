/*
 * Declares the snow weather, with a choice of whether snow also lies on the ground. The
 * full-screen base starts, stops and resizes it through the overrides, and the private methods are
 * steps that tweens, timers and the scenery call back. The tweens and the timer are members, so
 * one object can be started again after a stop.
 */
#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/effects/full_screen_effect.h"
#include "game/visuals/forward.h"

namespace game
{

enum class GroundSnow : std::uint8_t { None, Lies };

// Flakes that tumble in gusts. Snow lies on the ground as well, and colours the distance cold.
class SnowEffect : public FullScreenEffect
{
public:
    explicit SnowEffect(GroundSnow = GroundSnow::Lies);
    void Resize(std::int32_t width, std::int32_t height) override;

protected:
    void StartEffect(const Json& details) override;
    void StopEffect() override;

    // Open to subclasses, which may set other spawn rates in their constructors, after this class
    // has set its own.
    const Ref<ParticleSystem> farSnow;
    const Ref<ParticleSystem> snow;

private:
    void Fade(float alpha) { SetAlpha(alpha); }
    void Stopped();
    void StartRateTween();
    void SetRate(float);
    void WaitForGust();
    void StartGust();
    void EndGust();
    void SetGust(float strength);
    void AddGroundSnow(ScrollingBackgroundLayer&, engine::Drawable& chunk);
    void AddColdTint(ScrollingBackgroundLayer&, engine::Drawable& chunk);
    void ShowGroundSnow();
    void HideGroundSnow();

    const GroundSnow ground;
    const Ref<GroundSnowEffect> groundSnow;
    const Ref<engine::BasicTintEffect> coldTint;
    // Pieces that AddGroundSnow has baked, kept so that HideGroundSnow can undo them. Weak, since
    // the scenery owns them.
    std::vector<Weak<engine::Drawable>> snowyChunks;
    engine::SimpleTween fadeTween;
    engine::SimpleTween gustTween;
    engine::SimpleTween rateTween;
    engine::SimpleTimer gustTimer;
    // Holds back Stopped until the fade and the running particle systems have ended.
    engine::CountWaiter waitForFinish;
    Vector2 gust{100, 0}; // acceleration at full strength
};

}
