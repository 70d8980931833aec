#pragma once

#include "base/dictionary.h"
#include "base/object.h"
#include "base/rect.h"
#include "engine/display/forward.h"

namespace engine
{

// A font whose letters are frames of a graphic, with the layout of its texts. Owned by the graphic factory, one per
// name.
//
// The graphic's additional data has "line_height", and for each frame its character in "codepoints" and its width in
// "advances". Without these lists frames start with the space and advance by their own width.
class BitmapFont : public base::Object
{
public:
    explicit BitmapFont(GraphicDef& definition);
    void AddGlyphs(GraphicDef& definition); // adds glyphs that were loaded later; ignores other graphics

    struct Letter {
        float x = 0;
        float y = 0; // top edge, y up from the top of the text
        base::Rect uv;
        std::int32_t textureID = 0;
        std::size_t at = 0; // byte position in the text
    };
    struct Layout {
        std::vector<Letter> letters;
        std::int32_t lines = 0;
        bool splitWord = false; // a word was wider than the area
    };
    // Breaks lines at spaces and after hyphens and slashes. `align` is "left", "center" or "right".
    Layout ComputeSprites(
        std::string_view text, float areaWidth, std::string_view align = "left", float lineSpacing = 1) const;

    float LineHeight() const { return lineHeight; }
    float GetStringWidth(std::u32string_view text) const;

private:
    class Setter;
    struct Glyph {
        base::Rect uv;
        base::Vector2 offset;
        std::int32_t advance;
        std::int32_t textureID;
    };

    // Returns the space for missing characters; null without a space.
    const Glyph* GlyphOf(char32_t character) const;

    base::Weak<GraphicDef> graphic;
    float lineHeight = 0;
    base::Dictionary<char32_t, Glyph> glyphs;
};

}
