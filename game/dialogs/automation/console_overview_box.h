#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A region that the gamepad can select as a whole. It shows nothing itself.
class ConsoleOverviewBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    explicit ConsoleOverviewBox(Color highlight);
    base::Object& AsObject() override { return *this; }
    void Layout(const Rect& region);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    Callback<void()> OnSelected; // A was pressed
    Weak<engine::Drawable> HighlightDrawable; // shines while it is selected
    bool HideWhenNotHover = false; // hides the box while the pointer isn't on it

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    Color highlight;
    Vector2 size;
    Ref<engine::Drawable> region;
};

}
