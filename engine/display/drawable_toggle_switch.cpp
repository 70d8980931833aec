/*
 * Flips a switch on a mouse press or the gamepad's A button, and shows one of four frames for its
 * state and hovering. Both inputs go through ToggleState, which calls OnClick, whereas SetState by
 * default changes the picture without telling the owner.
 */
#include "engine/display/drawable_toggle_switch.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"

namespace engine
{

DrawableToggleSwitch::DrawableToggleSwitch() : picture(base::New<Drawable>("UI_Switch"))
{
    picture->Events().MouseDown.Add(base::Bind<&DrawableToggleSwitch::ToggleState>(this));
    picture->Events().MouseEnter.Add(base::Bind<&DrawableToggleSwitch::Entered>(this));
    picture->Events().MouseExit.Add(base::Bind<&DrawableToggleSwitch::Exited>(this));
    addChild(picture);
    ShowState();
}

void DrawableToggleSwitch::SetState(bool on, Tell tell)
{
    toggled = on;
    ShowState();
    if (tell == Tell::Owner)
        OnClick(on);
}

bool DrawableToggleSwitch::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::A || mode != GamepadButtonMode::Down)
        return false;
    ToggleState();
    return true;
}

void DrawableToggleSwitch::SetHovered(bool to)
{
    hovered = to;
    ShowState();
}

void DrawableToggleSwitch::ShowState()
{
    // On adds 2 and hovering adds 1, so on and hovered is frame 3.
    picture->gotoAndStop((toggled ? 2 : 0) + (hovered ? 1 : 0));
}

}
