#pragma once

#include "engine/ui/ui_colors.h"

// The palette of the shop's categories and backgrounds.
namespace game::ShopColors
{

using engine::UIConstants::Rgb;

inline constexpr base::Color Silver = Rgb(140, 153, 169);
inline constexpr base::Color Gold = Rgb(248, 162, 3);
inline constexpr base::Color LightBlue = Rgb(117, 188, 239);
inline constexpr base::Color Green = Rgb(109, 237, 0);
inline constexpr base::Color Purple = Rgb(111, 17, 209);
inline constexpr base::Color Red = Rgb(248, 2, 6);
inline constexpr base::Color Blue = Rgb(12, 61, 157);
inline constexpr base::Color DarkRed = Rgb(100, 0, 0);

// The grey that looks as light as the colour. Drawing in greyscale doesn't change tints.
constexpr base::Color Grey(const base::Color& color)
{
    const float light = 0.222f * color.r + 0.707f * color.g + 0.071f * color.b;
    return {light, light, light, color.a};
}

// As definitions call them.
inline constexpr std::pair<std::string_view, base::Color> ByName[] = {
    {"silver", Silver}, {"gold", Gold}, {"light_blue", LightBlue}, {"green", Green}, {"purple", Purple}, {"red", Red}};

}
