#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/core/tween_group.h"
#include "engine/display/forward.h"
#include "game/visuals/effects/full_screen_effect.h"

namespace engine
{
class GreyscaleEffect;
}

namespace game
{

// Clouds that drift by, high and low, and a paler world. Bosses and heroes derive fogs of their own.
class FogEffect : public FullScreenEffect
{
public:
    FogEffect();
    void Resize(std::int32_t width, std::int32_t height) override;

protected:
    void StartEffect(const Json& details) override;
    void StopEffect() override;

    virtual std::span<const std::string> CloudGraphics() const;
    // passedTime: how long it has been on its way already.
    virtual void SpawnCloud(float passedTime);
    // Moves one cloud from right to left over the layer. It grows and appears in the first part of its way, given by
    // endRangeTime, and the other way round at the end.
    virtual void DoCloud(engine::Drawable& layer, float cloudTime, float passedTime, float endRangeTime, float maxAlpha,
        float minScale, float maxScale, float baseRotation, float rotationVariance, float yStart, float yEnd,
        Vector2 xBounds);

    const Ref<engine::GreyscaleEffect> fog;
    const Ref<engine::BasicTintEffect> tint;
    std::vector<Ref<engine::Drawable>> clouds;

private:
    void SetTintStrength(float);
    void FadeIn(float part);
    void CloudDue();
    void SetSpeed(float);
    void UpdateSpeed(float elapsed);

    engine::TweenGroup cloudTweens;
    engine::SimpleTimer cloudTimer;
    engine::SimpleTween speedTween;
    engine::SimpleTween fadeInTween;
    float fadedIn = 1;
    float tintStrength = 0;
    float fogSpeed = 0;
};

}
