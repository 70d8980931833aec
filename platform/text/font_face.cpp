#include "platform/text/font_face.h"

#include "base/log.h"
#include "base/text.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H

namespace platform
{

using base::Concat;

namespace
{

constexpr int pixelSize = 64; // of the letters in the atlas
constexpr int spread = 8; // how far distances reach around them
constexpr int pageSize = 1024;
constexpr float unit = 1.0f / pixelSize;

FT_Library Library()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0)
            std::abort();
        const FT_UInt reach = spread;
        FT_Property_Set(made, "sdf", "spread", &reach);
        // Strokes that overlap would otherwise show their seams.
        const FT_Bool overlaps = 1;
        FT_Property_Set(made, "sdf", "overlaps", &overlaps);
        return made;
    }();
    return library;
}

}

base::Ref<FontFace> FontFace::Load(const std::string& path)
{
    FT_Face face = nullptr;
    if (const FT_Error error = FT_New_Face(Library(), path.c_str(), 0, &face)) {
        base::Log::Warning(Concat("font not loaded (", error, "): ", path));
        return nullptr;
    }
    if (!FT_IS_SCALABLE(face) || FT_Set_Pixel_Sizes(face, 0, pixelSize) != 0) {
        base::Log::Warning(Concat("font without outlines: ", path));
        FT_Done_Face(face);
        return nullptr;
    }
    return base::New<FontFace>(face);
}

FontFace::FontFace(FT_FaceRec_*& face) : face(face)
{
    const auto em = static_cast<float>(face->units_per_EM);
    ascent = static_cast<float>(face->ascender) / em;
    descent = static_cast<float>(-face->descender) / em;
    linePitch = static_cast<float>(face->height) / em;
    kerned = FT_HAS_KERNING(face);
}

FontFace::~FontFace()
{
    FT_Done_Face(face);
}

bool FontFace::HasCharacter(char32_t character) const
{
    return FT_Get_Char_Index(face, character) != 0;
}

FontFace::Letter& FontFace::Find(char32_t character, FontFace*& owner)
{
    owner = this;
    if (Letter* known = letters.Find(character); known && (known->index != 0 || fallbacks.empty()))
        return *known;
    std::uint32_t index = FT_Get_Char_Index(face, character);
    if (index == 0)
        for (const auto& other : fallbacks)
            if (other->HasCharacter(character))
                return other->Find(character, owner);
    Letter letter;
    letter.index = index;
    // 0 is the face's own sign for a letter that it lacks.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) == 0)
        letter.advance = static_cast<float>(face->glyph->linearHoriAdvance) / 65536 * unit;
    letters.Add(character, letter);
    return *letters.Find(character);
}

void FontFace::Render(Letter& letter)
{
    if (letter.page != notRendered)
        return;
    letter.page = invisible;
    if (FT_Load_Glyph(face, letter.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0
        || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0
        || FT_Render_Glyph(face->glyph, FT_RENDER_MODE_SDF) != 0)
        return;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0 || width > pageSize || height > pageSize)
        return;
    if (nextX + width > pageSize) {
        nextX = 0;
        nextY += rowHeight + 1;
        rowHeight = 0;
    }
    if (pages.empty() || nextY + height > pageSize) {
        pages.push_back(base::New<FieldTexture>(pageSize, pageSize, static_cast<float>(spread)));
        nextX = nextY = rowHeight = 0;
    }
    std::vector<std::uint8_t> rows(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int row = 0; row < height; ++row) // from the bottom, as textures have them
        std::copy_n(bitmap.buffer + (height - 1 - row) * bitmap.pitch, width, rows.data() + row * width);
    pages.back()->Write({nextX, nextY, width, height}, rows);
    letter.page = static_cast<std::int16_t>(pages.size() - 1);
    const auto left = static_cast<float>(face->glyph->bitmap_left), top = static_cast<float>(face->glyph->bitmap_top);
    letter.box = {left * unit, (top - static_cast<float>(height)) * unit, static_cast<float>(width) * unit,
        static_cast<float>(height) * unit};
    letter.uv = {static_cast<float>(nextX) / pageSize, static_cast<float>(nextY) / pageSize,
        static_cast<float>(width) / pageSize, static_cast<float>(height) / pageSize};
    nextX += width + 1;
    rowHeight = std::max(rowHeight, height);
}

float FontFace::Kerning(const Letter& left, const Letter& right) const
{
    FT_Vector distance{};
    if (!kerned || FT_Get_Kerning(face, left.index, right.index, FT_KERNING_UNFITTED, &distance) != 0)
        return 0;
    return static_cast<float>(distance.x) / 64 * unit;
}

}
