/*
 * Gives interface code its colours as compile-time constants, built by one helper from channels of
 * 0 to 255, along with a gradient type and a border size.
 */
#pragma once

#include "base/color.h"

#include <cstdint>

// General colours and sizes of interfaces. game/widgets/ui_constants.h adds those of this game.
namespace engine::UIConstants
{

constexpr base::Color Rgb(int r, int g, int b)
{
    // The cast to float must come before the division, since 221 / 255 in integers would be 0.
    // Red's 221 gives about 0.867, and the last value of 1 makes the colour opaque.
    return {float(r) / 255, float(g) / 255, float(b) / 255, 1};
}

inline constexpr base::Color Red = Rgb(221, 0, 0);
inline constexpr base::Color RedText = Rgb(255, 112, 92); // can be read on dark violet
inline constexpr base::Color LightRed = Rgb(170, 68, 68);
inline constexpr base::Color DarkRed = Rgb(155, 0, 0);
inline constexpr base::Color LightGreen = Rgb(96, 248, 0);
inline constexpr base::Color DarkGreen = Rgb(32, 88, 32);
inline constexpr base::Color LightBlue = Rgb(88, 176, 255);
inline constexpr base::Color Yellow = Rgb(255, 234, 0);
inline constexpr base::Color LightYellow = Rgb(255, 255, 155);
inline constexpr base::Color Orange = Rgb(255, 188, 0);
inline constexpr base::Color LightGrey = Rgb(155, 155, 155);
inline constexpr base::Color LighterGrey = Rgb(192, 192, 192);
inline constexpr base::Color LighterDarkGrey = Rgb(70, 70, 70);
inline constexpr base::Color DarkGrey = Rgb(35, 35, 35);
inline constexpr base::Color GoldBorder = Rgb(249, 220, 0);
inline constexpr base::Color Purple = Rgb(200, 80, 255);
inline constexpr base::Color BorderColor = Rgb(217, 226, 232);

struct ColorGradient {
    base::Color Start;
    base::Color End;
};
// Red rises a little from 0.4 to 0.5 while the last value falls from 0.4 to 0, so it fades out
// towards its end.
inline constexpr ColorGradient RedGradient{{0.4f, 0, 0, 0.4f}, {0.5f, 0, 0, 0}};

inline constexpr std::int32_t ConsoleBorderThickness = 14;

}
