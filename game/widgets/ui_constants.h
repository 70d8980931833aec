/*
 * Holds fixed colours and graphic ids, with small functions that choose a colour by a grade of
 * loot. The grade functions are constexpr and accept any integer, falling back to bronze or white,
 * while lookups by graphic name are only declared here. Nested namespaces keep equal names apart:
 * Gold is one colour for shininess and another for glows.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/ui_colors.h"

// Colours, measures and graphics that the game's screens share.
namespace game::UIConstants
{

using namespace engine::UIConstants;

inline constexpr std::int32_t GoldGraphicID = 69;
inline constexpr std::int32_t GemGraphicID = 557;
inline constexpr std::int32_t GemPileGraphicID = 707;
inline constexpr std::int32_t TimeGatePieceGraphicID = 3378;
inline constexpr std::int32_t FamiliarPedestalGraphicID = 14335;
inline constexpr std::int32_t CorruptedGemIconGraphicID = 18787;

// How far contents stay clear of a background's edge, and of its shadow. 0 for unknown ones.
std::int32_t GetBackgroundBorderSize(std::string_view graphic);
std::int32_t GetBackgroundBorderShadowSize(std::string_view graphic);

namespace ShininessColors // of loot: 0 is bronze, 1 shiny, 2 gold
{
inline constexpr base::Color Bronze = Rgb(86, 42, 27);
inline constexpr base::Color Silver = Rgb(116, 133, 158);
inline constexpr base::Color Gold = Rgb(219, 125, 0);
inline constexpr base::Color BrightBronze = Rgb(122, 77, 53);
inline constexpr base::Color BrightSilver = Rgb(166, 177, 194);
inline constexpr base::Color BrightGold = Rgb(251, 186, 55);
constexpr base::Color GetColorFromShininess(std::int32_t shininess)
{
    // Any value other than 1 or 2 counts as bronze, negative ones included.
    return shininess == 2 ? Gold : shininess == 1 ? Silver : Bronze;
}
constexpr base::Color GetBrightColorFromShininess(std::int32_t shininess)
{
    // Tests the same grades as GetColorFromShininess, so a dark and a bright colour for one value
    // belong together. A new grade has to be added to both.
    return shininess == 2 ? BrightGold : shininess == 1 ? BrightSilver : BrightBronze;
}
}

namespace GlowTints
{
inline constexpr base::Color DivineFavor = Rgb(147, 188, 234);
inline constexpr base::Color Gold = Rgb(216, 152, 49);
inline constexpr base::Color Gem = Rgb(36, 181, 62);
inline constexpr base::Color GoldChest = Rgb(214, 157, 0);
inline constexpr base::Color SilverChest = Rgb(200, 205, 209);
}

namespace RarityColors // 0 is trash, 5 legendary
{
inline constexpr base::Color Trash = Rgb(102, 102, 102);
inline constexpr base::Color Common = Rgb(204, 204, 204);
inline constexpr base::Color Uncommon = Rgb(83, 225, 5);
inline constexpr base::Color Rare = Rgb(42, 140, 250);
inline constexpr base::Color Epic = Rgb(162, 0, 255);
inline constexpr base::Color Legendary = Rgb(255, 153, 0);
constexpr base::Color GetRarityColor(std::int32_t rarity) // white for what has none
{
    constexpr base::Color colors[]{base::Color::White, Common, Uncommon, Rare, Epic, Legendary};
    // The range is checked before indexing: 5 is the last of the six entries, while -1 and 6 give
    // white.
    return rarity >= 0 && rarity <= 5 ? colors[rarity] : base::Color::White;
}
inline constexpr base::Color EpicText = Rgb(203, 122, 255); // stands out from violet boxes
constexpr base::Color GetRarityTextColor(std::int32_t rarity)
{
    // Only 4, epic, differs. Other values, including those out of range, get the same colour as
    // from GetRarityColor.
    return rarity == 4 ? EpicText : GetRarityColor(rarity);
}
}

namespace ButtonColors
{
inline constexpr base::Color Green = Rgb(70, 154, 38);
inline constexpr base::Color Blue = Rgb(70, 126, 193);
inline constexpr base::Color Red = Rgb(162, 0, 8);
inline constexpr base::Color Yellow = Rgb(225, 149, 36);
// Halves the three channels and makes the result opaque whatever the alpha of the source. Red, at
// 162, 0, 8, becomes 81, 0, 4 on the same scale.
constexpr base::Color Shadow(const base::Color& of)
{
    return {of.r / 2, of.g / 2, of.b / 2, 1};
}
// The shadows are computed from the colours above, so changing a button's colour changes its
// shadow too.
inline constexpr base::Color GreenShadow = Shadow(Green);
inline constexpr base::Color BlueShadow = Shadow(Blue);
inline constexpr base::Color RedShadow = Shadow(Red);
inline constexpr base::Color YellowShadow = Shadow(Yellow);
base::Color GetColorFromButtonName(std::string_view graphic); // white for others
base::Color GetColorFromButton(const engine::DrawableButton& button);
}

}
