#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

struct ProgressBarData;

class ProgressBarListBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    void SetItems(std::vector<ProgressBarData> items);
    void Layout(std::int32_t width, std::int32_t height);
    bool ShowRaw = false;
};

}
