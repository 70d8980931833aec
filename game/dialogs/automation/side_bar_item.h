#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SideBarItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    SideBarItem(std::string_view icon, std::string_view name, std::string_view button);
    void InitChest(ChestTypeDef& chest, std::int32_t amount);
    void UpdateCount(std::int32_t amount);
    void Layout(std::int32_t width, std::int32_t height, std::int32_t buttonWidth);
    Callback<void()> ButtonAction;
};

}
