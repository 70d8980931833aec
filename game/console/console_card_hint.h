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

// What a button does with the selected card: in its upper right corner, in rows.
Ref<engine::ConsoleButton> AddCardHint(engine::Drawable& to, std::int32_t row);
void ShowCardHint(engine::ConsoleButton&, engine::GamepadButton, std::string_view text);

}
