#pragma once

#include "engine/display/effects/animation.h"
#include "engine/display/multi_transform_tweener.h"

namespace engine
{

// How a chest shakes before it opens. It runs in true time, whatever the game's speed.
class AnimationChestRattle : public Animation
{
public:
    // Begins at once.
    void Init(float moveFactor = 1, float timeFactor = 10);

    void Update(float) override { } // the tweener does it
    void Stop() override;

private:
    MultiTransformTweener tweener;
};

}
