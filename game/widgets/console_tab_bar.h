#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleTabBar : public engine::Drawable
{
public:
    // The usual (22, "Zhavarr16", "Zhavarr18").
    ConsoleTabBar(std::int32_t buttonHeight, std::string_view unselectedFont, std::string_view selectedFont);
    void AddTab(std::string_view, Callback<void()> onSelect, std::int32_t index = -1);
    void SelectTab(std::int32_t); // runs the callback
    void ShiftSelectedTab(bool right);
    void ShowTab(std::int32_t, bool show);
    void Layout(); // after each change
    // The owner passes its buttons on; the bumpers switch.
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
};

}
