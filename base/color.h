#pragma once

#include "base/forward.h"

namespace base
{

struct Color32;

// Red, green, blue and alpha from 0 to 1; tints may be larger. Colours aren't premultiplied by alpha.
struct Color {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 1;

    static const Color White;
    static const Color Black;
    static const Color Clear;

    // 0xRRGGBB
    static constexpr Color FromHex(std::uint32_t rgb, float alpha = 1)
    {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    // "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA".
    static std::optional<Color> Parse(std::string_view text);
    std::string HexDigits() const; // "RRGGBB"

    // Hue, saturation and value from 0 to 1. A hue outside that range wraps around.
    struct Hsv {
        float h = 0;
        float s = 0;
        float v = 0;
    };
    Hsv ToHsv() const;
    static Color FromHsv(Hsv hsv, float alpha = 1);

    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color32 ToBytes() const; // rounded and limited to 0 … 255
    friend constexpr bool operator==(const Color&, const Color&) = default;
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

// Interpolates each channel; t is limited to 0 … 1.
constexpr Color Lerp(const Color& a, const Color& b, float t)
{
    return a + (b + a * -1) * std::clamp(t, 0.0f, 1.0f);
}

// Eight bits per channel, as in images.
struct Color32 {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 255;

    constexpr Color ToColor() const { return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255}; }
    friend constexpr bool operator==(const Color32&, const Color32&) = default;
};

}
