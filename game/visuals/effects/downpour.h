#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/effects/full_screen_effect.h"
#include "game/visuals/forward.h"

namespace game
{

// Drops that fall near and far and splash, in a wind and a strength that wander. Base of whatever rains.
class Downpour : public FullScreenEffect
{
protected:
    struct Range {
        float From = 0;
        float To = 0;
        float Choose() const; // by chance
    };
    struct Look {
        std::string_view Drop;
        std::string_view Splash;
        Range Wind; // speeds
        Range WindTime; // seconds from one to the next
        float Upright = 90; // degrees of a drop that falls straight down
        bool SplashesLean = false; // like the drops
    };
    explicit Downpour(const Look&); // place the drops in Resize
    void StartEffect(const Json& details) override;
    void StopEffect() override;
    virtual Range DropsPerSecond() const = 0;
    void StartRateTween(float timeFactor);
    static constexpr float FallSpeed = 1200; // of the near drops

    const Ref<engine::Drawable> darkBackground;
    const Ref<ParticleSystem> farRain;
    const Ref<ParticleSystem> rain;

private:
    void Fade(float alpha) { SetAlpha(alpha); }
    void Stopped();
    void StartWindTween();
    void SetWind(float);
    void SetRate(float);

    const Look look;
    const Ref<ParticleSystem> splash;
    engine::SimpleTween fadeTween;
    engine::SimpleTween windTween;
    engine::SimpleTween rateTween;
    engine::CountWaiter waitForFinish;
    float wind = 0;
};

}
