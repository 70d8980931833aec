#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

// How flashes shine up and fade: to the full in the first part, then down to a faint rest, which dies away. Owned by
// the flash.
class FlashCurve : public base::Object
{
public:
    // Seconds for all of it, 0.7 until it is set.
    void SetTime(float seconds) { speedMult = seconds / 0.7f; }
    void Go();

    base::Callback<void(float)> OnAlpha;
    base::Callback<void()> OnMidpoint; // it shines the most
    base::Callback<void()> OnFinish;

private:
    void NextPhase();
    void Update(float way);

    float speedMult = 1;
    std::size_t phase = 0;
    SimpleTween tween;
};

}
