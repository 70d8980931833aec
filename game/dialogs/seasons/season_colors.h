#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

// The palette of the season's dialog.
namespace game::SeasonColors
{

inline constexpr Color Pale = Color::FromHex(0xCDBFE0); // side notes
inline constexpr Color Honey = Color::FromHex(0xFFD765); // favour, and what is chosen
inline constexpr Color Number = Color::FromHex(0xFFC27A); // in the middle of texts
inline constexpr Color Done = Color::FromHex(0xA6E05E);
inline constexpr Color Grey = Color::FromHex(0x8F82A6); // out of reach
inline constexpr Color Line = Color::FromHex(0x5B4C77); // round rows
inline constexpr Color Deep = Color::FromHex(0x2A2040); // what the colours of rows fade into
inline constexpr Color Night = Color::FromHex(0x1D142E); // below lists

Color ForQuest(SeasonChallengeType type);
Color ForRarity(Rarity rarity);
Color Shaded(const Color& color); // the start colour of the background of rows and cards

}
