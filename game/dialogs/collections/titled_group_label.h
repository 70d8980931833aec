#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A title on a thin bracket round a group. Set the fields before Layout.
class TitledGroupLabel : public engine::Drawable
{
public:
    std::string Font = "Verdana12";
    std::int32_t LineWeight = 2;
    Color LineColour;
    Color BackgroundColour;
    bool FaceUp = false;
    void SetTitle(std::string_view to);
    void Layout(std::int32_t width, std::int32_t height);
};

}
