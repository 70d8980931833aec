#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class LevelProgressLabel : public engine::Drawable
{
public:
    explicit LevelProgressLabel(std::int32_t graphicID = 0);
    void UpdateText(std::string_view to);
    void Layout(std::int32_t width, std::int32_t height, bool arrowLeft);
};

}
