#pragma once

#include "engine/display/effects/animation.h"

namespace engine
{

// A random offset that grows to `amount` in the first half of the time and shrinks in the second.
// Nothing in the game makes one yet.
class AnimationShake : public Animation
{
public:
    // Set Active to start.
    void Init(float amount, float time, bool onlyUpward = false);

    std::string_view Type() const override { return "Position"; }
    void Update(float timeElapsed) override;

private:
    float targetShake = 0;
    float shake = 0;
    float changePerSecond = 0.1f;
    bool swelling = false;
    bool upward = false;
};

}
