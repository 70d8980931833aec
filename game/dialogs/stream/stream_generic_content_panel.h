#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// The box of each block of the stream dialog. Give it its width, place the content in it, then give it the height.
class StreamGenericContentPanel : public engine::Drawable
{
public:
    void LayoutWidth(std::int32_t width);
    std::int32_t ContentX() const;
    std::int32_t ContentY() const;
    std::int32_t ContentWidth() const;
    void LayoutContentHeight(std::int32_t height); // as high as this content
    void LayoutTotalHeight(std::int32_t height); // its lower edge
};

}
