#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Free functions.
namespace GamepadUtils
{
AxisDirection GetDirectionFromVector(Vector2);
Vector2 SnapVector(Vector2); // to the nearest of four; zero stays zero
Rect GetElementRect(IGamepadElement&, bool localCoords = false);
std::string GetGamepadButtonIconsGraphic(GamepadDevice);
std::int32_t GetIconSequence(GamepadButton); // sheet and frame of a button's icon
std::optional<GamepadButton> FindButtonByCode(std::string_view); // "A", "LB", "L", "SEL" … of prompts
std::optional<GamepadButton> FindButton(Symbol);
std::optional<GamepadAxis> FindAxis(Symbol); // by the enumeration's names, as rules and tutorials have them
}

struct GamepadSelectorWheelColors {
    static inline Color Green;
    static inline Color Grey;
    static inline Color Black;
    static inline Color Red;
    static inline Color Yellow;
    static inline Color Orange;
    static inline Color WedgeBase;
    static inline Color WedgeBaseMenu;
};

}
