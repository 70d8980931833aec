#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// Lines, each behind its icon.
class ConsoleBulletList : public engine::Drawable
{
public:
    void AddItem(std::string_view line, std::string_view iconGraphic, std::optional<Color> color = {});
    void Clear();
    void Layout(std::int32_t width, float scale, std::string_view font);
};

}
