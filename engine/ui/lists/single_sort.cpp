/*
 * Shows just the sort picker, with no filter groups, and hands layout and gamepad events to it.
 */
#include "engine/ui/lists/single_sort.h"

#include "engine/ui/lists/titled_filter_sort_item.h"

namespace engine
{

SingleSort::SingleSort(const SortKeys& sorts, Callback<void(TitledFilterSortItem*)> onSort)
    : FilterDisplayItem({}, sorts, {}, std::move(onSort))
{
    sortItem->ConsoleButtonActivated = true;
}

void SingleSort::Layout(std::int32_t width, std::int32_t)
{
    lastWidth = width;
    // Needs no check for empty sorts: the base class keeps sortItem even while it is off its
    // parent.
    sortItem->Layout(float(width), 1);
}

bool SingleSort::OnGamepadSelectionChanged(bool selected)
{
    return sortItem->OnGamepadSelectionChanged(selected);
}

bool SingleSort::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    return sortItem->OnGamepadButton(button, mode);
}

bool SingleSort::OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    return sortItem->OnGamepadAxis(axis, mode, stick);
}

}
