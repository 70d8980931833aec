#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// The badge of what the player has.
class Checkmark : public engine::UniformScaledGraphic
{
public:
    explicit Checkmark(std::int32_t size);
    using engine::UniformScaledGraphic::SetSize;
    void SetSize(std::int32_t size);
};

}
