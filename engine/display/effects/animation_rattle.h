#pragma once

#include "engine/display/effects/animation.h"

namespace engine
{

// Rotates back and forth.
// Nothing in the game makes one yet.
class AnimationRattle : public Animation
{
public:
    // `frequency` is in cycles per second. Set Active to start.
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
