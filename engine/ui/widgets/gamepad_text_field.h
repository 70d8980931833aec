#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/widgets/text_field.h"

namespace engine
{

class ConsoleButton;

// A text field that a gamepad can select. A begins typing, on the machine's keyboard.
class GamepadTextField : public TextField, public IGamepadElement
{
public:
    GamepadTextField(std::string_view title, std::int32_t maxCharacters, std::string_view placeholder);
    base::Object& AsObject() override { return *this; }
    void Init() override { } // the player may still be typing
    void Layout(float width, float height) override;
    void Activate() override;
    void Deactivate() override;

    const std::string& Title() const { return title; }
    void StartConsoleText(); // a platform with a keyboard on the screen would open it here …
    void FinishConsoleText(std::string_view text); // … and tell here what was typed

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;

private:
    void ShowPrompt();

    std::string title;
    Ref<ConsoleButton> editPrompt;
    std::string lastConsoleText;
    bool isSelected = false;
};

// One that the gamepad can select on consoles, where its text is centred; see TextField.
Ref<TextField> MakeTextField(std::int32_t maxCharacters, std::string_view placeholder, std::int32_t textAnchor);

}
