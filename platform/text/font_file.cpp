/*
 * Reads metrics and outlines through FreeType, in the font's own units, and scales them to a font
 * size of 1. Get creates a letter with its advance alone, which is enough for layout; Draw later
 * adds the image, when the letter is to be shown. The object owns the face from its constructor to
 * its destructor.
 */
#include "platform/text/font_file.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/text/distance_field.h"
#include "platform/text/glyph_atlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H

namespace platform
{

using base::Concat;

namespace
{

FT_Library Library()
{
    // Made with the first font and shared by all later ones. Without FreeType the program ends
    // here.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0)
            std::abort();
        return made;
    }();
    return library;
}

// Characters without an image: control characters, joiners, direction marks, variation selectors.
bool IsInvisible(char32_t c)
{
    return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0xAD || (c >= 0x200B && c < 0x2010)
        || (c >= 0x2028 && c < 0x202F) || (c >= 0x2060 && c < 0x2070) || (c >= 0xFE00 && c < 0xFE10) || c == 0xFEFF
        || (c >= 0xE0000 && c < 0xE1000);
}

}

base::Ref<FontFile> FontFile::Load(const std::string& path)
{
    FT_Face face = nullptr;
    if (const FT_Error error = FT_New_Face(Library(), path.c_str(), 0, &face)) {
        base::Log::Warning(Concat("font not loaded (", error, "): ", path));
        return nullptr;
    }
    // The distance fields need outlines, and the constructor divides by the units. No FontFile
    // owns the face yet, so it is released here.
    if (!FT_IS_SCALABLE(face) || face->units_per_EM == 0) {
        base::Log::Warning(Concat("font without outlines: ", path));
        FT_Done_Face(face);
        return nullptr;
    }
    return base::New<FontFile>(face);
}

// FreeType counts the descender downwards as negative, hence the changed sign.
FontFile::FontFile(FT_FaceRec_*& face)
    : face(face),
      unit(1 / static_cast<float>(face->units_per_EM)),
      ascent(static_cast<float>(face->ascender) * unit),
      descent(static_cast<float>(-face->descender) * unit),
      linePitch(static_cast<float>(face->height) * unit),
      kerned(FT_HAS_KERNING(face))
{
}

FontFile::~FontFile()
{
    FT_Done_Face(face);
}

bool FontFile::Has(char32_t character) const
{
    return letters.Contains(character) || FT_Get_Char_Index(face, character) != 0;
}

FontFile::Letter& FontFile::Get(char32_t character)
{
    if (Letter* known = letters.Find(character))
        return *known;
    Letter letter;
    // Counts as drawn without having a page, so Draw skips it and no replacement glyph appears.
    // Its advance stays 0.
    if (IsInvisible(character)) {
        letter.drawn = true;
        letters.Add(character, std::move(letter));
        return *letters.Find(character);
    }
    letter.index = FT_Get_Char_Index(face, character);
    // Without scaling, the advance is in font units: 1024 of 2048 per em become 0.5. If loading
    // fails, it stays 0.
    if (FT_Load_Glyph(face, letter.index, FT_LOAD_NO_SCALE) == 0)
        letter.advance = static_cast<float>(face->glyph->advance.x) * unit;
    // Glyph 0 is the replacement. It is stored under 0 instead of the character, as Has would
    // otherwise report the character as present.
    if (letter.index == 0)
        character = 0;
    letters.Add(character, std::move(letter));
    return *letters.Find(character);
}

void FontFile::Draw(Letter& letter)
{
    // Marked before the attempt, so a letter that can't be drawn isn't tried again.
    if (std::exchange(letter.drawn, true))
        return;
    // Loaded again, because the face holds just the glyph loaded last.
    if (FT_Load_Glyph(face, letter.index, FT_LOAD_NO_SCALE) != 0 || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return;
    const DistanceField field
        = DistanceField::Of(face->glyph->outline, GlyphAtlas::LetterSize * unit, GlyphAtlas::Spread);
    GlyphAtlas::Place place = GlyphAtlas::Instance().Add(field);
    letter.page = std::move(place.page);
    letter.uv = place.uv;
    // From pixels of the field back to font sizes: a left edge of -16 becomes -0.25.
    constexpr float pixel = 1.0f / GlyphAtlas::LetterSize;
    letter.box = {float(field.left) * pixel, float(field.bottom) * pixel, float(field.width) * pixel,
        float(field.height) * pixel};
}

float FontFile::Kerning(const Letter& left, const Letter& right)
{
    if (!kerned)
        return 0;
    // Each pair has one possible slot, and a newer pair replaces the older. Glyphs 10 and 5 share
    // slot 375 with 9 and 42. An unused slot reads as the pair 0, 0 with distance 0.
    Pair& pair = pairs[(left.index * 37 + right.index) % pairs.size()];
    if (pair.left != left.index || pair.right != right.index) {
        FT_Vector distance{};
        FT_Get_Kerning(face, left.index, right.index, FT_KERNING_UNSCALED, &distance);
        pair = {left.index, right.index, static_cast<float>(distance.x) * unit};
    }
    return pair.distance;
}

}
