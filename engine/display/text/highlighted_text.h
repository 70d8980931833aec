#pragma once

#include "base/color.h"

namespace engine
{

// A text with marked parts: "{marked}#hex" has its own colour, "{marked}" the colour at its position in the list.
// Unclosed braces and results of Drawable::WithoutMarkup stay text.
struct HighlightedText {
    struct Range {
        std::size_t first; // in bytes of the plain text
        std::size_t end;
        std::optional<base::Color> color;
    };
    std::string plain;
    std::vector<Range> ranges;

    explicit HighlightedText(std::string_view marked, std::span<const base::Color> colors = {});
};

}
