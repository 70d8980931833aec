#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class TextBox : public engine::Drawable
{
public:
    void SetTitle(std::string_view to);
    void SetBody(std::string_view to);
    void Layout(float width); // as high as its texts
};

}
