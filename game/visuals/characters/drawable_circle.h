#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class DrawableCircle : public engine::Drawable
{
public:
    explicit DrawableCircle(std::int32_t graphic);
    explicit DrawableCircle(std::string_view graphic);
    void SetCircle(std::int32_t segments, float outerRadius, float innerRadius);
    void Clear();
    engine::Drawable& TextureBaker() const; // the node that gives its picture
};

}
