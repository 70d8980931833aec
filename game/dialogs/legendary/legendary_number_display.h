#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A small box: an icon, a title and an amount.
class LegendaryNumberDisplay : public engine::Drawable
{
public:
    std::string Font = "Verdana14"; // of both texts, before Init
    void Init(std::int32_t iconGraphicID, std::string_view title, std::string_view amount);
    void Layout(std::int32_t width, std::int32_t height);
    float TitleTextWidth() const;
};

}
