#pragma once

#include "base/color.h"

namespace engine
{

// A text with marked parts: "{marked}#hex" shows in its own colour, "{marked}" in that of its place in the list. A
// brace that isn't closed stays text, and so is what Drawable::WithoutMarkup was given.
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
