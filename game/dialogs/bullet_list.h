#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class BulletList : public engine::Drawable
{
public:
    explicit BulletList(std::string_view bulletGraphic);
    void AddLine(std::string_view, std::string_view font);
    void Layout(std::int32_t width);
    void Clear();
};

}
