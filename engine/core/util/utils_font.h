#pragma once

#include "base/forward.h"

#include <string>
#include <vector>

namespace engine::Utils
{

// Fonts are named by family and size: "Zhavarr22" for titles and numbers, "Verdana14" for other texts. Other sizes are
// allowed too.

// Font sizes from one to another, or to the smallest. An undefined start font comes first, followed by smaller ones.
std::vector<std::string> GetFontList(std::string_view startFont, std::string_view endFont = {});
// The nearest defined size above or below. For a defined font `bigger` returns the font itself, otherwise the next
// smaller one.
std::string GetClosestDefinedFont(std::string_view font, bool bigger = false);
std::int32_t GetFontLineHeight(std::string_view font); // in pixels
std::int32_t GetFontSize(std::string_view font); // 0 for undefined fonts
std::vector<std::string> GetSizingFonts(
    std::string_view font); // the font and all smaller ones; empty if it is undefined

}
