#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A frame with a filled box.
class SimpleElement : public engine::Drawable
{
public:
    virtual void SetSize(std::int32_t width, std::int32_t height) = 0;
    void SetFillColour(Color start, std::optional<Color> end = {}, bool horizontal = false);
    virtual void SetBorderColour(Color color);
    std::int32_t Padding() const;
    virtual void SetPadding(std::int32_t to);
    Callback<void()> OnClick;
    Callback<void()> OnMouseIn;
    Callback<void()> OnMouseOut;
};

// The usual one, with round corners; SetPadding also chooses the frame: 1, 2 or 4.
class SimpleSquare : public SimpleElement
{
public:
    void SetSize(std::int32_t width, std::int32_t height);
};

}
