#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class DrawableButtonWithIcon : public Drawable
{
public:
    void Init(std::string_view button, std::string_view icon);
    void Layout(std::int32_t width, std::int32_t height, std::int32_t iconSize);
    Callback<void()> OnClicked;
    Drawable& Background() const;
};

}
