#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

// One picker that is itself the gamepad's element: what a list is sorted by, and the direction.
class SingleSort : public FilterDisplayItem, public IGamepadElement
{
public:
    SingleSort(const SortKeys& sorts, Callback<void(TitledFilterSortItem*)> onSort);
    void Layout(std::int32_t width, std::int32_t height = 0) override;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;
};

}
