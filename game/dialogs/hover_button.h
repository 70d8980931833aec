#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// An element.
class HoverButton : public engine::Drawable
{
public:
    Callback<void()> OnClick;
    void SetText(std::string_view, std::string_view font);
    void Layout(std::int32_t width = 0, std::int32_t height = 0);
    void SetWidth(std::int32_t width);
    void PaddedLayout(std::int32_t x, std::int32_t y);
    void SetHighlightColors(const Color& background, const Color& highlighted, const Color& text);
    void SetHighlightColors(std::string_view highlightedGraphic, const Color& highlighted, const Color& text,
        std::string_view graphic = {});
    engine::Drawable& TextNode() const;
};

}
