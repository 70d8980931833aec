#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/effects/full_screen_effect.h"

namespace engine
{
class GreyscaleEffect;
}

namespace game
{

class FogEffect : public FullScreenEffect
{
public:
protected:
    Ref<engine::GreyscaleEffect> fog;
    Ref<engine::BasicTintEffect> tint;
    std::vector<Ref<engine::Drawable>> clouds;
    virtual std::span<const std::string> CloudGraphics() const;
    virtual void SpawnCloud(float passedTime);
    virtual void DoCloud(engine::Drawable& layer, float cloudTime, float passedTime, float endRangeTime, float maxAlpha,
        float minScale, float maxScale, float baseRotation, float rotationVariance, float yStart, float yEnd,
        Vector2 xBounds);
};

}
