#pragma once

#include "engine/display/effects/live_effect.h"
#include "game/names.h"

namespace game
{

class BlurEffect : public engine::LiveEffect
{
public:
    BlurEffect(bool fullScreen, float intensity); // fullScreen: the whole screen instead of the node's part
    float Intensity;
    Rect CalculateTargetScreenRect(bool clipToScreen) override;

protected:
    void UpdateEffect(float elapsed) override;

private:
    const bool isFullScreen;
};

}
