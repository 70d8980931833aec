#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class DrawableOutlinedBox : public Drawable
{
public:
    void Init(std::int32_t width, std::int32_t height, std::int32_t spacing, std::span<std::int32_t const> graphics,
        std::int32_t background = -1);
};

}
