#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleHoverButton;

// Tabs between the prompts of the two bumpers, which switch them. Nothing is selected at first.
class ConsoleTabBar : public engine::Drawable
{
public:
    ConsoleTabBar(std::int32_t buttonHeight, std::string_view unselectedFont, std::string_view selectedFont);
    void AddTab(std::string_view text, Callback<void()> onSelect, std::int32_t index = -1); // -1: at the end
    void SelectTab(std::int32_t index); // calls onSelect, also again
    void ShiftSelectedTab(bool right); // to the next one that isn't hidden, round the ends
    void ShowTab(std::int32_t index, bool show);
    void Layout(); // after each change
    bool OnGamepadButton(
        engine::GamepadButton button, engine::GamepadButtonMode mode); // the owner passes its buttons on

private:
    struct Tab {
        Ref<ConsoleHoverButton> button;
        Callback<void()> onSelect;
    };
    void Clicked(const ConsoleHoverButton* button);
    bool IsTab(std::int32_t index) const { return index >= 0 && std::size_t(index) < tabs.size(); }

    Ref<engine::ConsoleButton> leftPrompt;
    Ref<engine::ConsoleButton> rightPrompt;
    std::vector<Tab> tabs;
    std::int32_t selected = -1;
    std::string unselectedFont;
    std::string selectedFont;
};

}
