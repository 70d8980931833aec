/*
 * Converts colours between float channels, hex text, bytes and hue, saturation and value. Text and
 * bytes are limited to 0 … 1 before scaling, so brighter tints lose their excess there, while the
 * HSV conversions don't limit the value.
 */
#include "base/color.h"

#include "base/number.h"

namespace base
{

std::optional<Color> Color::Parse(std::string_view text)
{
    if (!text.starts_with('#') || (text.size() != 4 && text.size() != 5 && text.size() != 7 && text.size() != 9))
        return {};
    const auto digits = ParseHex(text.substr(1));
    if (!digits)
        return {};
    // Short forms have one digit per channel, long ones two. "#F80" gives 15, 8 and 0, divided by
    // 15: 1, 0.533 and 0. Alpha stays 1 unless given.
    const std::size_t channels = text.size() < 7 ? text.size() - 1 : (text.size() - 1) / 2;
    const unsigned bits = text.size() < 7 ? 4 : 8;
    float values[4] = {0, 0, 0, 1};
    for (std::size_t i = 0; i < channels; ++i)
        values[i]
            = static_cast<float>(*digits >> (channels - 1 - i) * bits & ((1u << bits) - 1)) / (bits == 4 ? 15 : 255);
    return Color{values[0], values[1], values[2], values[3]};
}

std::string Color::HexDigits() const
{
    std::string text;
    for (const float channel : {r, g, b})
        text += HexText(static_cast<std::uint64_t>(RoundEven(std::clamp(channel, 0.0f, 1.0f) * 255)), 2);
    return text;
}

Color32 Color::ToBytes() const
{
    const auto byte = [](float channel) {
        return static_cast<std::uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255)); // NaN: 0
    };
    return {byte(r), byte(g), byte(b), byte(a)};
}

Color::Hsv Color::ToHsv() const
{
    const float most = std::max({r, g, b}), range = most - std::min({r, g, b});
    // Greys have no hue, and black would also divide by zero below.
    if (!(range > 0))
        return {0, 0, most};
    // The strongest channel picks the third of the circle, the other two the place in it. (1, 0.5,
    // 0) gives sector 0.5, so hue 0.083; a negative sector lies just before red and wraps.
    const float sector = most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
    return {(sector < 0 ? sector + 6 : sector) / 6, range / most, most};
}

Color Color::FromHsv(Hsv hsv, float alpha)
{
    const float sector = (hsv.h - std::floor(hsv.h)) * 6;
    const auto channel = [&](float center) {
        // 1 within a sixth of the circle on either side of the channel's own hue, falling to 0 beyond.
        const float away = std::abs(sector - center), distance = std::min(away, 6 - away);
        return hsv.v * (1 - hsv.s * std::clamp(distance - 1, 0.0f, 1.0f));
    };
    return {channel(0), channel(2), channel(4), alpha};
}

}
