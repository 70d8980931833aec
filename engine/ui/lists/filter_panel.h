#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

// A button that opens a panel with all pickers. The panel stays on the screen, and counts for nothing in the size: an
// owner places the button.
class FilterPanel : public FilterDisplayItem, public IGamepadElementOwner, public IGamepadElement
{
public:
    FilterPanel(const FilterGroups& groups, const SortKeys& sorts, Callback<void(TitledFilterItem*)> onFilter,
        Callback<void(TitledFilterSortItem*)> onSort);
    base::Object& AsObject() override { return *this; }

    void Expand();
    void Collapse();
    void Toggle();
    bool Expanded() const { return box->HasParent(); }
    bool ConsoleButtonActivated = false; // consoles show an X beside the button
    void Layout(std::int32_t width, std::int32_t height = 0) override;
    float Width() const override;
    float Height() const override;

    GamepadElements GetAllGamepadElements() const override;
    IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;

private:
    void ResetAll();
    void PlaceBox(Vector2 size);
    void LayoutPrompt();

    Ref<Drawable> closed; // the parent of showButton: the gamepad selects the panel itself
    Ref<DrawableButton> showButton;
    Ref<ConsoleButton> prompt;
    Ref<Drawable> box; // a child while it is open
    Ref<Drawable> background;
    Ref<DrawableButton> resetButton;
    Ref<Drawable> sortTitle;
    Ref<Drawable> rule;
    Ref<Drawable> filterTitle;
    Weak<IGamepadElement> lastSelected; // selected when the panel closed
};

}
