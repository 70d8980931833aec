#pragma once

#include "engine/ui/gamepad/console_button.h"
#include "game/names.h"

namespace game
{

// The present actions of the gamepad's buttons, in two columns and two rows. Nothing in the game makes one yet.
class ConsoleHints : public engine::Drawable
{
public:
    void Show(std::span<const engine::ConsoleButtonData> hints, bool enabled = true);
    void Layout(std::int32_t width, std::int32_t height);
    engine::ConsoleButton& Hint(std::size_t place) const { return *buttons[place]; }

    static engine::ConsoleButtonData Make(engine::GamepadButton, Symbol text, std::string_view english);
    // The price of levels, yellow if the party has enough gold.
    static engine::ConsoleButtonData MakeCost(
        engine::GamepadButton, std::string text, std::int32_t levels, Quad cost, bool affordable);

private:
    void Place();

    std::vector<Ref<engine::ConsoleButton>> buttons;
    std::size_t shown = 0;
    Vector2 size{740, 110};
};

}
