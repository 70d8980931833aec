#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

// One picker without a title that is itself the gamepad's element. Its group has the empty key.
class SingleFilter : public FilterDisplayItem, public IGamepadElement
{
public:
    SingleFilter(std::vector<Symbol> values, Callback<void(TitledFilterItem*)> onFilter);
    void Layout(std::int32_t width, std::int32_t height = 0) override;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;
};

}
