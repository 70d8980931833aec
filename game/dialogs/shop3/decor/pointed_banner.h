#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A text on a ribbon, its middle at the node's own place.
class PointedBanner : public engine::Drawable
{
public:
    void Init(std::string_view words, std::optional<Color> color = {});
    void Layout(float height, float margin);
    void Clear();
};

}
