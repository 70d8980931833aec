/*
 * Shows one filter group without sorts and hands layout and gamepad events to its picker.
 */
#include "engine/ui/lists/single_filter.h"

#include "engine/ui/lists/titled_filter_item.h"

namespace engine
{

SingleFilter::SingleFilter(std::vector<Symbol> values, Callback<void(TitledFilterItem*)> onFilter)
    : FilterDisplayItem({{Symbol(), std::move(values)}}, {}, std::move(onFilter), {})
{
}

void SingleFilter::Layout(std::int32_t width, std::int32_t)
{
    // Kept for Rebuild, which lays new pickers out with it.
    lastWidth = width;
    for (const Ref<TitledFilterItem>& picker : filterItems)
        picker->Layout(float(width), 1);
}

bool SingleFilter::OnGamepadSelectionChanged(bool selected)
{
    // There is no picker once the group has been removed; the event then counts as unhandled.
    return !filterItems.empty() && filterItems.front()->OnGamepadSelectionChanged(selected);
}

bool SingleFilter::OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    return !filterItems.empty() && filterItems.front()->OnGamepadAxis(axis, mode, stick);
}

}
