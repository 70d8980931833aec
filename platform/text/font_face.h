#pragma once

#include "platform/text/font_file.h"

namespace platform
{

// A font as texts use it: the letters of a file, those of others where it lacks one, and the pitch of its lines.
// Lengths are in parts of the font's size.
class FontFace : public base::Object
{
public:
    struct Source {
        base::Ref<FontFile> file;
        float weight = 0; // how much bolder its letters are drawn than they are, as in TextLook
    };
    // The first source is the font itself, the others help out in this order. Without a pitch the file's own is taken.
    explicit FontFace(std::vector<Source> sources, float linePitch = 0);
    // None, with a line in the log, when the file is missing or broken.
    static base::Ref<FontFace> Load(const std::string& path);

    // In the font itself, whatever the others have.
    bool HasCharacter(char32_t character) const { return sources[0].file->Has(character); }

    // From one baseline to the next.
    float LinePitch() const { return linePitch; }
    // From the top of a line to its baseline, so that letters stand in its middle.
    float BaselineFromTop() const;

    struct Letter {
        FontFile* file;
        FontFile::Letter* letter;
        float weight;
    };
    // Stays where it is as long as the font lives.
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
    std::array<const Letter*, 0x180> latin{}; // most texts need no other
};

}
