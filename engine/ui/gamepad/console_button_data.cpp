/*
 * Turns the text of a prompt into the alternating texts and icons that ConsoleButton lays out. All
 * constructors end in the one that takes a vector of buttons, which stores the looks and then runs
 * Parse. Parse collects plain characters in the last text and leaves each marker to AddIcon, which
 * adds an icon and opens the next text, so there is one more text than there are icons.
 */
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"

namespace engine
{

ConsoleButtonData::ConsoleButtonData(GamepadButton button, std::string_view content, std::string_view font,
    std::int32_t embedHeight, std::optional<Color> highlight, float spacing)
    : ConsoleButtonData(std::vector{button}, content, font, embedHeight, highlight, spacing)
{
}

ConsoleButtonData::ConsoleButtonData(std::vector<GamepadButton> buttons, std::string_view content,
    std::string_view font, std::int32_t embedHeight, std::optional<Color> highlight, float spacing)
    : Buttons(std::move(buttons)),
      Font(font),
      EmbedHeight(float(embedHeight)),
      Spacing(spacing)
{
    Parse(content, highlight.value_or(Color::White));
}

ConsoleButtonData::ConsoleButtonData(std::string_view content, std::string_view font, std::int32_t embedHeight,
    std::optional<Color> highlight, float spacing)
    : ConsoleButtonData(std::vector<GamepadButton>(), content, font, embedHeight, highlight, spacing)
{
}

// "Hold $ to {skip}" with one button gives the texts "Hold " and " to {skip}" round one icon; only
// the second gets the highlight.
void ConsoleButtonData::Parse(std::string_view content, const Color& highlight)
{
    std::size_t given = 0;
    Texts.emplace_back();
    for (std::size_t at = 0; at < content.size();) {
        if (content[at] == '$') {
            AddIcon("$", given);
            ++at;
        } else if (content[at] == '[') {
            // Without a closing bracket the rest of the content is the code, and the loop ends.
            const std::size_t end = std::min(content.find(']', at), content.size());
            AddIcon(content.substr(at + 1, end - at - 1), given);
            at = end + 1;
        } else {
            const std::size_t end = std::min(content.find_first_of("$[", at), content.size());
            Texts.back() += content.substr(at, end - at);
            at = end;
        }
    }
    for (const std::string& text : Texts) {
        // Both braces must stand in the same text: a pair with an icon between them stays white.
        const bool marked = text.find('{') != text.npos && text.find('}') != text.npos;
        TextHighlights.push_back(marked ? highlight : Color::White);
    }
}

void ConsoleButtonData::AddIcon(std::string_view code, std::size_t& given)
{
    std::string graphic = GamepadUtils::GetGamepadButtonIconsGraphic(GamepadManager::Instance().GetGamepadDevice());
    std::int32_t frame = -1;
    if (code == "$" || code == "BUTTON_ICON") {
        // No new text is opened here, so the words on both sides of the marker join.
        if (Buttons.empty())
            return; // the text names no button
        // Wraps round: two buttons and three "$" show the first, the second and the first again.
        frame = GamepadUtils::GetIconSequence(Buttons[given++ % Buttons.size()]);
    } else if (const auto button = GamepadUtils::FindButtonByCode(code)) {
        frame = GamepadUtils::GetIconSequence(*button);
    } else if (const auto stick = GamepadUtils::FindAxisByCode(code)) {
        frame = GamepadUtils::GetIconSequence(*stick);
    } else {
        graphic = code;
    }
    EmbededGraphicNames.push_back(std::move(graphic));
    EmbededGraphicStates.push_back(frame);
    Texts.emplace_back();
}

}
