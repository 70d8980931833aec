/*
 * Lets a gamepad select a text field and begin typing in it with A. Selecting, activating and
 * deactivating all end in ShowPrompt, which alone decides whether the edit hint is seen and how
 * much room the text leaves for it. What was entered comes back through FinishConsoleText, which
 * cuts it to the limit and then raises the events of the field.
 */
#include "engine/ui/widgets/gamepad_text_field.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/text_defines.h"
#include "engine/foundation/engine_settings.h"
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
    addChild(editPrompt);
    editPrompt->SetVisible(false);
}

void GamepadTextField::Layout(float width, float height)
{
    TextField::Layout(width, height);
    editPrompt->SetPosition({width - editPrompt->Width() - 9, (height - editPrompt->Height()) / 2});
}

void GamepadTextField::Activate()
{
    TextField::Activate();
    ShowPrompt();
}

void GamepadTextField::Deactivate()
{
    TextField::Deactivate();
    ShowPrompt();
}

void GamepadTextField::ShowPrompt()
{
    // The hint needs a field more than twice its own width: one of 60 shows only in a holder wider
    // than 120, and then keeps 66 free at the right.
    const bool hasRoom = Holder().Width() > 2 * editPrompt->Width();
    editPrompt->SetVisible(isSelected && hasRoom && !IsActive());
    SetRoomAtRight(editPrompt->Visible() ? editPrompt->Width() + 6 : 0);
}

bool GamepadTextField::OnGamepadSelectionChanged(bool selected)
{
    isSelected = selected;
    ShowPrompt();
    selected ? PointerCame() : PointerLeft();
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
    Activate();
}

void GamepadTextField::FinishConsoleText(std::string_view entered)
{
    // A maxCharacters of 0 sets no limit.
    const std::string text(maxCharacters > 0 ? base::FirstUnits(entered, std::size_t(maxCharacters)) : entered);
    if (text != Text()) {
        SetText(text);
        OnTextChanged();
    }
    // Enter is reported only for an entry that differs from the last one, so finishing twice with
    // the same text calls OnEnterPressed once.
    if (text != lastConsoleText) {
        lastConsoleText = text;
        OnEnterPressed();
    }
}

Ref<TextField> MakeTextField(std::int32_t maxCharacters, std::string_view placeholder, std::int32_t textAnchor)
{
    if (IsConsole())
        return New<GamepadTextField>("", maxCharacters, placeholder);
    return New<TextField>(maxCharacters, placeholder, textAnchor);
}

}
