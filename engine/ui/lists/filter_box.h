#pragma once

#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

// All pickers in one row, the sorts first.
class FilterBox : public FilterDisplayItem
{
public:
    FilterBox(const FilterGroups& groups, const SortKeys& sorts, Callback<void(TitledFilterItem*)> onFilter,
        Callback<void(TitledFilterSortItem*)> onSort);
    std::int32_t ContentWidth() const;
    void SetBackgroundColour(const Color& to);
    void Layout(std::int32_t width, std::int32_t height = 0) override;

    // For the owner to pass on: the shoulder buttons move the selection along the row.
    GamepadElements GetAllGamepadElements() const;
    IGamepadElement* GetDefaultGamepadElement() const;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode);

private:
    Ref<Drawable> background;
};

}
