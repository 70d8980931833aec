#pragma once

#include "engine/display/effects/live_effect.h"

namespace engine
{

// Tints and shifts colours: first hue, saturation and value times and plus the one pair, then the tint, then the other.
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
    base::Color Greyscale{0.222f, 0.707f, 0.071f, 1}; // how bright the colours count

protected:
    void UpdateEffect(float timeElapsed) override;
};

class HighlightEffect : public LiveEffect
{
public:
    HighlightEffect() { AddShader("Shaders/Highlight"); }
};

// Turns the picture about the node's origin, the middle most.
class SwirlEffect : public LiveEffect
{
public:
    SwirlEffect();

    float TimeScale = 1;
    base::Vector2 Offset; // of the centre from the node's origin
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
