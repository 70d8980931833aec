#pragma once

#include "platform/text/font_file.h"

namespace platform
{

// A font with its fallback fonts and its line height. Lengths are in units of the font size.
class FontFace : public base::Object
{
public:
    struct Source {
        base::Ref<FontFile> file;
        float weight = 0; // makes its letters bolder, as TextLook::dilation does
    };
    // The first source is the font itself, the others are fallbacks in this order. Without `linePitch` the file's value
    // is used.
    explicit FontFace(std::vector<Source> sources, float linePitch = 0);
    // Null if the file is missing or invalid; the log says so.
    static base::Ref<FontFace> Load(const std::string& path);

    // Ignores the fallback fonts.
    bool HasCharacter(char32_t character) const { return sources[0].file->Has(character); }

    // Distance between baselines.
    float LinePitch() const { return linePitch; }
    // Distance from the top of a line to its baseline. Centres the letters in the line.
    float BaselineFromTop() const;

    struct Letter {
        FontFile* file;
        FontFile::Letter* letter;
        float weight;
    };
    // The reference is valid as long as the font exists.
    const Letter& Find(char32_t character)
    {
        const Letter* known = character < latin.size() ? latin[character] : nullptr;
        return known ? *known : LookUp(character);
    }

private:
    const Letter& LookUp(char32_t character);

    std::vector<Source> sources;
    float linePitch;
    base::Dictionary<char32_t, Letter> letters;
    std::array<const Letter*, 0x180> latin{}; // fast lookup for the characters of most texts
};

}
