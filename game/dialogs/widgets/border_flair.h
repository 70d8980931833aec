#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Ornaments on the corners of a box; stars unless others are given.
class BorderFlair : public engine::Drawable
{
public:
    BorderFlair();
    void Init(
        std::string_view topLeft, std::string_view topRight, std::string_view bottomLeft, std::string_view bottomRight);
    void Layout(float width, float height);

private:
    std::array<Ref<engine::Drawable>, 4> corners; // row by row
};

}
