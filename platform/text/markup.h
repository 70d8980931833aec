#pragma once

#include "base/color.h"

namespace platform
{

// The character behind this sign is shown, never read as mark-up. The sign itself isn't shown.
constexpr char LiteralSign = '\x1B';

// How marks want a part of a text to look.
struct TextStyle {
    float size = 1; // times the text's, or in units where `absolute`
    bool absolute = false;
    bool bold = false;
    bool italic = false;
    base::Color color = base::Color::White; // times the text's

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Splits a text into characters and hands each to `add` with the number of its style; `styles` begins with the plain
// one. It follows <color=#RRGGBB>, <b>, <i>, <size=NN%> and <size=N> up to their ends; what it doesn't know stays text.
class Markup
{
public:
    Markup(std::string_view text, std::vector<TextStyle>& styles);

    // The next character and its style; false at the end.
    bool Next(char32_t& character, std::uint16_t& style);

private:
    bool Read(std::string_view tag);
    std::uint16_t CurrentStyle();

    std::string_view text;
    std::size_t at = 0;
    std::vector<TextStyle>& styles;
    std::uint16_t current = 0;
    // The marks that are open, the last one in force.
    std::vector<base::Color> colors;
    std::vector<std::pair<float, bool>> sizes;
    int bold = 0;
    int italic = 0;
};

}
