#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class BorderFlair : public engine::Drawable
{
public:
    void Init(
        std::string_view topLeft, std::string_view topRight, std::string_view bottomLeft, std::string_view bottomRight);
    void Layout(float width, float height);
};

}
