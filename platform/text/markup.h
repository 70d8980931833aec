#pragma once

#include "base/color.h"

namespace platform
{

// Escape character: the next character is shown as it is, never read as mark-up.
constexpr char LiteralSign = '\x1B';

// Style of a part of a text.
struct TextStyle {
    float size = 1; // relative to the text's size, or in units if `absolute`
    bool absolute = false;
    bool bold = false;
    bool italic = false;
    std::optional<base::Color> color; // instead of the text's colour

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Splits a text into characters with styles. Supports <color=#RRGGBB>, <b>, <i>, <size=NN%> and <size=N> with their end
// tags; other tags are shown as text. `styles` starts with the plain style.
class Markup
{
public:
    Markup(std::string_view text, std::vector<TextStyle>& styles);

    // Reads the next character and its style; returns false at the end.
    bool Next(char32_t& character, std::uint16_t& style);

private:
    bool Read(std::string_view tag);
    std::uint16_t CurrentStyle();

    std::string_view text;
    std::size_t at = 0;
    std::vector<TextStyle>& styles;
    std::uint16_t current = 0;
    // Open tags, the innermost last.
    std::vector<base::Color> colors;
    std::vector<std::pair<float, bool>> sizes;
    int bold = 0;
    int italic = 0;
};

}
