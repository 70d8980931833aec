#pragma once

#include "engine/ui/forward.h"
#include "engine/ui/lists/titled_filter_item.h"

namespace engine
{

// Chooses what a list is sorted by, and the direction: a click between the arrows turns it round, or up and down on a
// stick.
class TitledFilterSortItem : public TitledFilterItem
{
public:
    TitledFilterSortItem();

    // The direction.
    bool Selected() const { return selected; }
    void SetSelected(bool to);
    void SortClicked(); // reverses the order and calls OnChanged
    bool ConsoleButtonActivated = false; // X turns it round, not the stick
    void Layout(float width, float scale) override;

    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowDirection();

    bool selected = false;
    Ref<Drawable> arrow;
    Ref<ConsoleButton> prompt; // instead of the arrow, on consoles
};

}
