#pragma once

#include "engine/display/effects/animation.h"

namespace engine
{

// Turns to and fro.
class AnimationRattle : public Animation
{
public:
    // `frequency` in cycles a second. Set Active to begin.
    void Init(float newMaxRotation, float newTime, float newFrequency = 1)
    {
        maxRotation = newMaxRotation;
        time = newTime;
        frequency = newFrequency;
        totalTime = rotation = 0;
    }

    std::string_view Type() const override { return "Rotation"; }
    void Update(float timeElapsed) override
    {
        if (!Active)
            return;
        if (totalTime >= time)
            return Complete();
        totalTime += timeElapsed;
        rotation = float(maxRotation * std::sin(totalTime * 2 * std::numbers::pi * frequency));
    }

private:
    float maxRotation = 10;
    float frequency = 1;
    float time = 0;
    float totalTime = 0;
};

}
