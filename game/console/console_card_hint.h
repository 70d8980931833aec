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

// A hint for a button's action on the selected card. Up to two hints stand in its upper right corner.
Ref<engine::ConsoleButton> AddCardHint(engine::Drawable& to);
void ShowCardHint(engine::ConsoleButton&, engine::GamepadButton, std::string_view text);
void PlaceCardHints(engine::ConsoleButton& upper, engine::ConsoleButton& lower); // after each change of them

}
