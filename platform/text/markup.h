#pragma once

#include "base/color.h"

namespace platform
{

// A character and how its marks want it to look.
struct StyledCharacter {
    char32_t character;
    float size = 1; // times the text's, or in units where `absolute`
    bool absolute = false;
    bool bold = false;
    bool italic = false;
    bool colored = false;
    base::Color color = base::Color::White;
};

// Splits a text into characters. With `rich` it follows <color=#RRGGBB>, <b>, <i>, <size=NN%> and <size=N> up to their
// ends; what it doesn't know stays text.
void ReadMarkup(std::string_view text, bool rich, std::vector<StyledCharacter>& into);

}
