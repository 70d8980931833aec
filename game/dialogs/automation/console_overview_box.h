#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A region that the gamepad can select as a whole.
class ConsoleOverviewBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    explicit ConsoleOverviewBox(Color highlight);
    void SetAsBox(std::int32_t width, std::int32_t height, Color color);
    Callback<void()> OnSelected; // A was pressed
    Weak<engine::Drawable> HighlightDrawable; // shines while it is selected
    bool HideWhenNotHover = false; // is seen only then
};

}
