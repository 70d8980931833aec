#pragma once

#include "engine/display/effects/animation.h"
#include "engine/display/multi_transform_tweener.h"

namespace engine
{

// Shakes a chest before it opens. Uses real time, independent of the game's speed.
// Nothing in the game makes one yet.
class AnimationChestRattle : public Animation
{
public:
    // Starts at once.
    void Init(float moveFactor = 1, float timeFactor = 10);

    void Update(float) override { } // its tweener does the work
    void Stop() override;

private:
    MultiTransformTweener tweener;
};

}
