#pragma once

#include "base/forward.h"

#include <string>
#include <vector>

namespace engine::Utils
{

// The fonts that texts are laid out with, a family and a size each: "Zhavarr22" for titles and numbers, "Verdana14" for
// everything else. Other sizes work too.

// From one font of a family to another, the smallest when there is no second. One that doesn't exist comes first, then
// those that are smaller.
std::vector<std::string> GetFontList(std::string_view startFont, std::string_view endFont = {});
// The next size, above or below; of a font that exists `bigger` gives itself, otherwise the next smaller one.
std::string GetClosestDefinedFont(std::string_view font, bool bigger = false);
std::int32_t GetFontLineHeight(std::string_view font); // in pixels
std::int32_t GetFontSize(std::string_view font); // 0 for one that doesn't exist
std::vector<std::string> GetSizingFonts(std::string_view font); // it and the smaller ones; none if it doesn't exist

}
