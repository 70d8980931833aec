#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Graphics in a fan. The middle of it is at the node's place.
class Arc : public engine::Drawable
{
public:
    void Init(std::span<const Ref<engine::Drawable>> added);
    // With centreOut the first one stands in the middle, the others to its right and left in turns.
    void Layout(float radius, float degreesStep, bool centreOut, bool rotate);
    void Clear(); // removes the graphics, upright again
    std::int32_t GraphicsCount() const { return std::int32_t(graphics.size()); }

private:
    std::vector<Ref<engine::Drawable>> graphics;
};

}
