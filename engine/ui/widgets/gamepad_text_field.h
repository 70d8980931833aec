#pragma once

#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/widgets/text_field.h"

namespace engine
{

class GamepadTextField : public TextField, public IGamepadElement
{
public:
    GamepadTextField(std::string_view title, std::int32_t maxCharacters, std::string_view placeholder);
    void StartConsoleText(); // only logs
    void FinishConsoleText(std::string_view);
};

}
