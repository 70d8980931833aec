#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The box of each block of the stream dialog. Give it its width, place the content in it, then give it the height.
class StreamGenericContentPanel : public engine::Drawable
{
public:
    StreamGenericContentPanel();
    void LayoutWidth(std::int32_t width);
    std::int32_t ContentX() const { return padding; }
    std::int32_t ContentY() const { return padding; }
    std::int32_t ContentWidth() const { return std::int32_t(box->Width()) - 2 * padding; }
    void LayoutContentHeight(std::int32_t height) { LayoutTotalHeight(height + 2 * padding); }
    void LayoutTotalHeight(std::int32_t height);
    float Height() const override { return box->Height(); }

private:
    static constexpr std::int32_t padding = 10;
    Ref<engine::Drawable> box;
};

}
