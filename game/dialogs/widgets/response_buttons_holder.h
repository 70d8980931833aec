#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// A green and a red button, or a single blue one. Their owner sets what clicks do. On consoles A and B answer at any
// time, so the stick doesn't select them.
class ResponseButtonsHolder : public engine::Drawable
{
public:
    ResponseButtonsHolder(std::string_view yes, std::string_view no, std::string_view font);
    void UpdateTexts(std::string_view yes, std::string_view no); // an empty `no` leaves one button
    void Layout(float width); // in the middle of such a row
    float Width() const override { return width; }
    float Height() const override;

    engine::DrawableButton& AcceptButton() const { return *accept; }
    engine::DrawableButton& RefuseButton() const { return *refuse; }
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    Ref<engine::DrawableButton> accept;
    Ref<engine::DrawableButton> refuse;
    std::string font;
    float width = 0;
};

}
