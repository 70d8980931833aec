/*
 * Picks fonts from two fixed families by name: the closest defined size, line heights, and lists
 * of sizes to try. The searches rely on each table being sorted from large to small, and the size
 * is read from the name itself.
 */
#include "engine/core/util/utils_font.h"

#include "base/number.h"

#include <span>

namespace engine::Utils
{

namespace
{

struct Font {
    const char* name;
    std::int32_t lineHeight;
};

// Sorted from large to small.
constexpr Font zhavarrFonts[]{{"Zhavarr36", 40}, {"Zhavarr26", 30}, {"Zhavarr22", 26}, {"Zhavarr20", 24},
    {"Zhavarr19", 22}, {"Zhavarr18", 21}, {"Zhavarr16", 19}, {"Zhavarr15", 18}, {"Zhavarr14", 17}, {"Zhavarr13", 16},
    {"Zhavarr12", 15}, {"Zhavarr11", 14}, {"Zhavarr10", 13}, {"Zhavarr9", 12}};
constexpr Font verdanaFonts[]{{"Verdana20", 27}, {"Verdana18", 24}, {"Verdana16", 22}, {"Verdana15", 21},
    {"Verdana14", 19}, {"Verdana13", 18}, {"Verdana12", 17}, {"Verdana11", 16}, {"Verdana10", 14}, {"Verdana9", 13}};

// Any name without "Verdana", in this exact case, counts as Zhavarr, so there is always a family
// that is not empty.
std::span<const Font> FamilyOf(std::string_view font)
{
    if (font.find("Verdana") != font.npos)
        return verdanaFonts;
    return zhavarrFonts;
}

// Compares shorter names first, so that 9 is less than 10.
bool IsSmaller(std::string_view a, std::string_view b)
{
    return a.size() != b.size() ? a.size() < b.size() : a < b;
}

std::ptrdiff_t IndexIn(std::span<const Font> family, std::string_view font)
{
    for (std::size_t i = 0; i < family.size(); ++i)
        if (font == family[i].name)
            return std::ptrdiff_t(i);
    return -1;
}

}

std::string GetClosestDefinedFont(std::string_view font, bool bigger)
{
    const std::span<const Font> family = FamilyOf(font);
    // For Zhavarr24 the loop stops at Zhavarr22 and returns that or, if bigger, Zhavarr26. A
    // defined name gives itself if bigger, otherwise the next smaller one. Names beyond either end
    // of the table give the entry at that end.
    const char* above = family.front().name;
    for (const Font& candidate : family) {
        if (IsSmaller(candidate.name, font))
            return bigger ? above : candidate.name;
        above = candidate.name;
    }
    return family.back().name;
}

std::int32_t GetFontLineHeight(std::string_view font)
{
    const std::span<const Font> family = FamilyOf(font);
    std::ptrdiff_t index = IndexIn(family, font);
    // The closest font comes from the same family, so this second search succeeds. Zhavarr24 gets
    // the height of Zhavarr26, 30.
    if (index < 0)
        index = IndexIn(family, GetClosestDefinedFont(font, true));
    return family[std::size_t(index)].lineHeight;
}

std::int32_t GetFontSize(std::string_view font)
{
    // Only names from the tables go on, which guarantees that a digit is found below; otherwise
    // substr would throw.
    if (IndexIn(FamilyOf(font), font) < 0)
        return 0;
    return std::int32_t(base::ParseInteger(font.substr(font.find_first_of("123456789"))).value_or(0));
}

std::vector<std::string> GetSizingFonts(std::string_view font)
{
    return IndexIn(FamilyOf(font), font) < 0 ? std::vector<std::string>() : GetFontList(font);
}

std::vector<std::string> GetFontList(std::string_view startFont, std::string_view endFont)
{
    const std::span<const Font> family = FamilyOf(startFont);
    std::vector<std::string> fonts;
    std::ptrdiff_t at = IndexIn(family, startFont);
    // An unknown start font is still listed first, followed by the defined fonts from its closest
    // match on.
    if (at < 0) {
        fonts.emplace_back(startFont);
        at = IndexIn(family, GetClosestDefinedFont(startFont));
    }
    const std::ptrdiff_t last = std::ptrdiff_t(family.size()) - 1;
    const std::ptrdiff_t end = endFont.empty() ? last : IndexIn(family, endFont);
    // The list can run in both directions: Zhavarr10 to Zhavarr12 goes from index 12 down to 10.
    const std::ptrdiff_t step = at < end ? 1 : -1;
    for (; at != end && at >= 0 && at <= last; at += step)
        fonts.emplace_back(family[std::size_t(at)].name);
    // The loop stops before the end font, so it is added here, and equal start and end fonts give
    // one entry.
    fonts.emplace_back(endFont.empty() ? std::string_view(family.back().name) : endFont);
    return fonts;
}

}
