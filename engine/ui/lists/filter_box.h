#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

class FilterBox : public FilterDisplayItem
{
public:
    FilterBox(const FilterGroups&, const SortKeys&, Callback<void(TitledFilterItem*)> onFilter,
        Callback<void(TitledFilterSortItem*)> onSort);
    std::int32_t ContentWidth() const;
    void SetBackgroundColour(const Color&);
    void Layout(std::int32_t width, std::int32_t height = 0) override;
    GamepadElements GetAllGamepadElements() const;
    bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode); // to pass on
};

}
