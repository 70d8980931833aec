#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

// An entry of a menu: a text that is framed and lights up while the pointer or the gamepad is on it.
class HoverButton : public engine::Drawable, public engine::IGamepadElement
{
public:
    HoverButton(std::string_view label, std::string_view font, Callback<void()> onClick);
    base::Object& AsObject() override { return *this; }

    void Layout(Vector2 size);
    float LabelWidth() const { return label->TextWidth(); }
    Callback<void()> OnClick;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked() { OnClick(); }
    void Light() { ShowLit(true); }
    void Unlight() { ShowLit(false); }
    void ShowLit(bool lit);

    Ref<engine::Drawable> region; // takes the pointer
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> label;
};

}
