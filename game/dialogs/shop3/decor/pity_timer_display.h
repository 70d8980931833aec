#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ScalingText;
}

namespace game
{

class ChestPityTimerDisplay;

// How many chests it is to the next sure epic item, in words and as a bar.
class PityTimerDisplay : public engine::Drawable
{
public:
    PityTimerDisplay();
    void Init(const ChestTypeDef& chest);
    void Layout(float width, float scale);
    void Clear();
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<engine::ScalingText> text;
    Ref<ChestPityTimerDisplay> bar;
    Vector2 size;
};

}
