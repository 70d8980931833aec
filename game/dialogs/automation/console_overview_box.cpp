/*
 * Lets a gamepad treat an area as one element: selection tints another drawable, and pressing A
 * calls OnSelected.
 */
#include "game/dialogs/automation/console_overview_box.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/gamepad/gamepad_button.h"

namespace game
{

ConsoleOverviewBox::ConsoleOverviewBox(Color highlight) : highlight(highlight), region(New<Drawable>())
{
    // The region gives the box an extent for the layout but must not catch the pointer from what
    // lies there.
    region->SetMouseEnabled(false);
    addChild(region);
}

void ConsoleOverviewBox::Layout(const Rect& to)
{
    SetPosition({to.x, to.y});
    size = {to.width, to.height};
    region->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Clear);
}

bool ConsoleOverviewBox::OnGamepadSelectionChanged(bool selected)
{
    // Held weakly, so it may be unset or already gone; selection then changes nothing.
    if (HighlightDrawable) {
        HighlightDrawable->SetTint(selected ? highlight : Color::White);
        if (HideWhenNotHover)
            HighlightDrawable->SetAlpha(selected ? 1 : 0);
    }
    return false;
}

bool ConsoleOverviewBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Without a callback the press counts as unused and is left to others.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !OnSelected)
        return false;
    OnSelected();
    return true;
}

}
