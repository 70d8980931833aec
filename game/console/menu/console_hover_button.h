#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

// A text that becomes larger, between two arrows, while it is selected.
class ConsoleHoverButton : public engine::Drawable, public engine::IGamepadElement
{
public:
    ConsoleHoverButton();
    base::Object& AsObject() override { return *this; }
    void SetText(std::string_view text, std::string_view unselectedFont, std::string_view selectedFont);
    void Layout(float scale); // of the gaps; texts keep their fonts
    float ActualWidth() const { return size.x * ScaleX(); } // the same for both states
    float ActualHeight() const { return size.y * ScaleY(); }
    Callback<void()> OnClick;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked() { OnClick(); }

    const Ref<engine::Drawable> text, selectedText, leftArrow, rightArrow;
    const Ref<engine::Drawable> region; // takes the pointer
    Vector2 size;
};

}
