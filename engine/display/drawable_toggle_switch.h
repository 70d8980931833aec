#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// A small on/off switch that reacts to the press.
class DrawableToggleSwitch : public Drawable, public IGamepadElement
{
public:
    DrawableToggleSwitch();
    base::Object& AsObject() override { return *this; }
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override; // A flips it

    enum class Tell : bool { Nobody, Owner };
    void SetState(bool on, Tell tell = Tell::Nobody);
    void ToggleState() { SetState(!toggled, Tell::Owner); }
    bool State() const { return toggled; }

    base::Callback<void(bool)> OnClick;

private:
    void Entered() { SetHovered(true); }
    void Exited() { SetHovered(false); }
    void SetHovered(bool to);
    void ShowState();

    base::Ref<Drawable> picture; // frames: off, off and hovered, on, on and hovered
    bool toggled = false;
    bool hovered = false;
};

}
