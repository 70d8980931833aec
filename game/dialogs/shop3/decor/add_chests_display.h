#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/scaling_text.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Tells for a while that bought chests are in the inventory.
class AddChestsDisplay : public engine::ScalingText
{
public:
    AddChestsDisplay();
    void Init(const ChestTypeDef& chest, std::int32_t count);
    void Stop();

private:
    void Fade();

    engine::SimpleTimer timer;
    engine::SimpleTween fade;
};

}
