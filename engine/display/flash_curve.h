#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

// Brightness of flashes: rises to full, falls to a faint glow and fades out. Owned by the flash.
class FlashCurve : public base::Object
{
public:
    // Total duration in seconds; 0.7 by default.
    void SetTime(float seconds) { speedMult = seconds / 0.7f; }
    void Go();

    base::Callback<void(float)> OnAlpha;
    base::Callback<void()> OnMidpoint; // at full brightness
    base::Callback<void()> OnFinish;

private:
    void NextPhase();
    void Update(float way);

    float speedMult = 1;
    std::size_t phase = 0;
    SimpleTween tween;
};

}
