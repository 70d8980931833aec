#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// A button with an arrow for a direction. Clicks lead from none to ascending, descending, and back.
class TextArrowDisplayVertical : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class Direction : std::uint8_t { None, Ascending, Descending };

    TextArrowDisplayVertical();
    base::Object& AsObject() override { return *this; }
    void Init(Symbol sort, Direction to); // `sort` is also the key of the text
    Symbol Sort() const { return sort; }
    Direction GetDirection() const { return direction; }
    void SetDirection(Direction to);
    Callback<void(TextArrowDisplayVertical&)> OnClick;
    void Layout(float width, float scale);
    float Height() const override;

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked();

    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> arrow;
    Symbol sort;
    Direction direction{};
    float arrowScale = 1;
};

}
