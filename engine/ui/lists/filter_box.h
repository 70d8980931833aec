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

    // For the owner to pass on. The pickers step with the stick, so the shoulder buttons lead to them and along the
    // row, and B back, or up and down where the picker has no use for it. While they are in use they are the owner's
    // only elements, else none of them is.
    bool InUse() const { return inUse; }
    void Leave(); // when the owner is shown again
    GamepadElements GetAllGamepadElements() const;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode);
    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick);

private:
    void SetInUse(bool to);
    void ShowPrompts();

    bool inUse = false;
    Ref<Drawable> background;
    std::vector<Ref<ConsoleButton>> prompts; // on consoles, while in use: the shoulder buttons, beside the row
};

}
