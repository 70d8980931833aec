#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A title above columns of text.
class KeyboardShortcutTooltip : public engine::Drawable
{
public:
    struct Column {
        std::string_view Text; // a line for each entry
        std::string_view Align = "left";
        bool HasSepAfter = false; // a line follows
        std::int32_t MinSize = 0;
    };

    KeyboardShortcutTooltip();
    void Init(std::string_view title, std::span<const Column> columns);
    void Init(std::string_view title, std::string_view left, std::string_view right, std::string_view leftAlign,
        std::string_view rightAlign);
    void Layout(std::int32_t columnSpacing);
    Vector2 PanelSize() const { return background->Size(); }

private:
    struct ShownColumn {
        Ref<engine::Drawable> text;
        std::string align;
        Ref<engine::Drawable> separator; // or none
        std::int32_t minSize;
    };

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> contents; // made anew each time
    std::vector<ShownColumn> columns;
};

}
