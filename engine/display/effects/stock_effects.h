#pragma once

#include "engine/display/effects/live_effect.h"

namespace engine
{

// Changes colours: applies one set of hue, saturation and value changes, then the tint, then the other set.
class BasicTintEffect : public LiveEffect
{
public:
    BasicTintEffect();

    base::Color Tint = base::Color::White;
    base::Vector3 HSVPreMult{1, 1, 1};
    base::Vector3 HSVPreAdd;
    base::Vector3 HSVPostMult{1, 1, 1};
    base::Vector3 HSVPostAdd;

protected:
    void UpdateEffect(float timeElapsed) override;
};

class GreyscaleEffect : public LiveEffect
{
public:
    GreyscaleEffect();

    float Amount = 1;
    base::Color Greyscale{0.222f, 0.707f, 0.071f, 1}; // weights for brightness

protected:
    void UpdateEffect(float timeElapsed) override;
};

class HighlightEffect : public LiveEffect
{
public:
    HighlightEffect() { AddShader("Shaders/Highlight"); }
};

// Twists the picture around the node's origin, most in the middle.
class SwirlEffect : public LiveEffect
{
public:
    SwirlEffect();

    float TimeScale = 1;
    base::Vector2 Offset; // of the centre, relative to the node's origin
    float Radius = 200;
    float Falloff = 2.7f;
    float MaxRotation = 1;

    base::Rect CalculateTargetScreenRect(bool clipToScreen) override;

protected:
    void StartEffect() override { time = 0; }
    void UpdateEffect(float timeElapsed) override;

private:
    base::Vector2 frameGlobalOrigin;
    float time = 0;
};

}
