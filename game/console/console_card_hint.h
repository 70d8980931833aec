#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
}

namespace game
{

// What a button does with the selected card. Two stand in its upper right corner, one below the other.
Ref<engine::ConsoleButton> AddCardHint(engine::Drawable& to);
void ShowCardHint(engine::ConsoleButton&, engine::GamepadButton, std::string_view text);
void PlaceCardHints(engine::ConsoleButton& upper, engine::ConsoleButton& lower); // after each change of them

}
