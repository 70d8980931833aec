#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Directions and names of the gamepad. Vectors of sticks have y up.
namespace GamepadUtils
{

AxisDirection GetDirectionFromVector(Vector2 stick);
Vector2 SnapVector(Vector2 stick); // to the nearest of four; zero stays zero
float GetDegreesBetween(Vector2 a, Vector2 b); // 0 … 180
float GetDegreesClockwise(Vector2 from, Vector2 to); // 0 … 360

GamepadDevice GetGamepadType(); // of the first that is connected
Rect GetElementRect(IGamepadElement& element); // on the screen; empty unless it is a node
Rect GetRingedRect(IGamepadElement& element); // the part that shows the focus, as far as it is in view
// The closest one of the next row, however far to the side, so that no row is left out. Null in the last row.
IGamepadElement* FindInNextRow(std::span<IGamepadElement* const> elements, IGamepadElement& from, bool down);

// Sheet and frame of the icons.
std::string GetGamepadButtonIconsGraphic(GamepadDevice device);
std::int32_t GetIconSequence(GamepadButton button);
std::int32_t GetIconSequence(GamepadAxis stick);

// By the codes of prompts: "A", "LB", "L", "SEL" …, "LeftStick".
std::optional<GamepadButton> FindButtonByCode(std::string_view code);
std::optional<GamepadAxis> FindAxisByCode(std::string_view code);
// For texts without icons, which have the same codes in braces, "{LB}": a PlayStation's buttons are called differently.
std::string NameButtons(std::string_view text, GamepadDevice device);
// By the names of the enumerations, as rules and tutorials have them.
std::optional<GamepadButton> FindButton(Symbol name);
std::optional<GamepadAxis> FindAxis(Symbol name);

}

struct GamepadSelectorWheelColors {
    static constexpr Color Green{0, 0.65f, 0, 1};
    static constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};
    static constexpr Color Black{0.1f, 0.1f, 0.1f, 1};
    static constexpr Color Red{0.7f, 0, 0, 1};
    static constexpr Color Yellow{0.7f, 0.6451f, 0.01098f, 1};
    static constexpr Color Orange{0.7f, 0.32255f, 0.00549f, 1};
    static constexpr Color WedgeBase{0.15f, 0, 0, 1};
    static constexpr Color WedgeBaseMenu{0.25f, 0.25f, 0.25f, 1};
};

}
