#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class Arc : public engine::Drawable
{
public:
    void Init(std::span<const Ref<engine::Drawable>>); // adds
    void Layout(float radius, float degreesStep, bool centreOut, bool rotate);
    void Clear();
    std::int32_t GraphicsCount() const;
};

}
