#pragma once

#include "base/dictionary.h"
#include "base/object.h"
#include "base/rect.h"
#include "engine/display/forward.h"

namespace engine
{

// A font whose letters are the frames of a graphic, and lays texts out in it. The graphic factory has one for each
// name.
//
// The graphic says more in its additional data: "line_height", and for each frame its character in "codepoints" and how
// far the next one stands in "advances". Without these lists they begin with the space and are as far as they are wide.
class BitmapFont : public base::Object
{
public:
    explicit BitmapFont(GraphicDef& definition);
    void AddGlyphs(GraphicDef& definition); // that have come since; does nothing for other graphics

    struct Letter {
        float x = 0;
        float y = 0; // of its top, upward from the top of the text
        base::Rect uv;
        std::int32_t textureID = 0;
        std::size_t at = 0; // in the text, in bytes
    };
    struct Layout {
        std::vector<Letter> letters;
        std::int32_t lines = 0;
        bool splitWord = false; // one was wider than the area
    };
    // Breaks lines at spaces and after hyphens and slashes. `align`: "left", "center" or "right".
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

    // The space's for one that the font lacks; none without a space.
    const Glyph* GlyphOf(char32_t character) const;

    base::Weak<GraphicDef> graphic;
    float lineHeight = 0;
    base::Dictionary<char32_t, Glyph> glyphs;
};

}
