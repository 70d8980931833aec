#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{
class LegendaryNumberDisplay;
}

// The common look of the dialogs of the trials.
namespace game::TrialsLook
{

inline constexpr Color Pale = Color::FromHex(0xCDBFE0); // side notes
inline constexpr Color Honey = Color::FromHex(0xFFD765); // headings
inline constexpr Color Butter = Color::FromHex(0xFFE9A8); // values
inline constexpr Color Sky = Color::FromHex(0x8FDCFF); // what one's own damage is made of
inline constexpr Color Grey = Color::FromHex(0x8F82A6); // what isn't there yet
inline constexpr Color Ember = Color::FromHex(0xFF7A5A);
inline constexpr Color Lime = Color::FromHex(0xCDF56A);

inline constexpr Vector2 PageSize{988, 607};

Ref<engine::Drawable> AddHeading(engine::Drawable& to, std::string_view text);
// A player has chosen it: marks in it mean nothing, and characters that the font lacks become "?".
void ShowPlayerName(engine::Drawable& label, std::string_view name);
std::string Amount(Quad amount); // "x1.5M"
// How many vials of each kind the account has, side by side in the middle of an area.
void ShowVials(const std::array<Ref<LegendaryNumberDisplay>, 2>& displays, const Rect& area);

}
