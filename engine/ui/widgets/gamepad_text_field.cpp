#include "engine/ui/widgets/gamepad_text_field.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/text_defines.h"
#include "engine/ui/gamepad/console_button.h"

namespace engine
{

GamepadTextField::GamepadTextField(std::string_view title, std::int32_t maxCharacters, std::string_view placeholder)
    : TextField(maxCharacters, placeholder, 4),
      title(title),
      editPrompt(New<ConsoleButton>())
{
    editPrompt->Init(ConsoleButtonData(
        base::Concat("[A] ", TextDefines::Instance().GetTextDefineByKey("edit"_sym, "Edit")), "Zhavarr14"));
}

void GamepadTextField::Layout(float width, float height)
{
    TextField::Layout(width, height);
    editPrompt->SetPosition({width - editPrompt->Width() - 9, (height - editPrompt->Height()) / 2});
}

bool GamepadTextField::OnGamepadSelectionChanged(bool selected)
{
    if (selected) {
        addChild(editPrompt);
        SetRoomAtRight(editPrompt->Width() + 6);
        PointerCame();
    } else {
        removeChild(editPrompt);
        SetRoomAtRight(0);
        PointerLeft();
    }
    return true;
}

bool GamepadTextField::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::A || mode != GamepadButtonMode::Down)
        return false;
    StartConsoleText();
    return true;
}

void GamepadTextField::StartConsoleText()
{
    base::Log::Error("this platform has no keyboard on the screen");
}

void GamepadTextField::FinishConsoleText(std::string_view entered)
{
    const std::string text(maxCharacters > 0 ? base::FirstUnits(entered, std::size_t(maxCharacters)) : entered);
    if (text != Text()) {
        SetText(text);
        OnTextChanged();
    }
    if (text != lastConsoleText) {
        lastConsoleText = text;
        OnEnterPressed();
    }
}

}
