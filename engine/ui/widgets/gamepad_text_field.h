#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/widgets/text_field.h"

namespace engine
{

class ConsoleButton;

// A text field that a gamepad can select. Its text comes from a keyboard of the console's, where there is one.
class GamepadTextField : public TextField, public IGamepadElement
{
public:
    GamepadTextField(std::string_view title, std::int32_t maxCharacters, std::string_view placeholder);
    base::Object& AsObject() override { return *this; }
    void Init() override { } // the player may still be typing
    void Layout(float width, float height) override;

    const std::string& Title() const { return title; }
    void StartConsoleText(); // no platform has such a keyboard yet: only logs
    void FinishConsoleText(std::string_view text);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;

private:
    std::string title;
    Ref<ConsoleButton> editPrompt;
    std::string lastConsoleText;
};

}
