#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ResponseButtonsHolder : public engine::Drawable
{
public:
    ResponseButtonsHolder(std::string_view yesText, std::string_view noText, std::string_view font);
    void UpdateTexts(std::string_view yes, std::string_view no); // an empty no leaves one button
    void Layout(float width);
    engine::DrawableButton& AcceptButton();
    engine::DrawableButton& RefuseButton();
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
};

}
