#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// What a core does by itself, and up to which area.
class TikkorAutomationDisplayBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(TikkorCoreData& core);
    void Layout(std::int32_t width, std::int32_t height);
    void UpdateElements();
    void OpenTikkorDialog();
};

}
