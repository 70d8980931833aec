#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class KeyboardShortcutTooltip : public engine::Drawable
{
public:
    void Init(std::string_view title, std::string_view left, std::string_view right, std::string_view leftAlign,
        std::string_view rightAlign);
    void Layout(std::int32_t columnSpacing);
};

}
