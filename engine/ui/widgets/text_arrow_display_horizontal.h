#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

class DrawableButton;
class ScalingText;

// Steps through values with an arrow at each side, the wheel, the arrow keys or a stick. The first follows the last.
// The key of a value is also that of its text.
class TextArrowDisplayHorizontal : public Drawable, public IGamepadElement
{
public:
    TextArrowDisplayHorizontal();

    void Init(std::vector<Symbol> keys, Symbol active = {}); // shows the first unless the active one is among them
    virtual void Clear();
    std::vector<Symbol> FilterKeys;
    std::int32_t Index = 0;
    void SetIndex(std::int32_t to); // tells nobody
    Callback<void(std::string_view)> OnChanged; // gets the text shown
    virtual void Layout(float width, float scale);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;

protected:
    void LayoutText(float roomAtRight);

    Ref<Drawable> picker; // the parts below, so that something can stand above them
    Ref<Drawable> background;
    Ref<ScalingText> text;
    Ref<DrawableButton> leftArrow;
    Ref<DrawableButton> rightArrow;
    float width = 0;
    float scale = 1;

private:
    void Step(std::int32_t by);
    void StepLeft() { Step(-1); }
    void StepRight() { Step(1); }
    void Entered() { SetHovered(true); }
    void Exited() { SetHovered(false); }
    void SetHovered(bool to);
    void WheelTurned();
    bool KeyPressed(platform::KeyCode key);

    float textRoomAtRight = 0;
    HoverKeys keys;
};

}
