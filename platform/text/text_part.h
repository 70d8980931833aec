#pragma once

#include "platform/graphics/glyph_mesh.h"
#include "platform/text/font_face.h"
#include "platform/text/markup.h"

namespace platform
{

enum class TextAlign : std::uint8_t { TopLeft, TopCenter, TopRight, MiddleLeft, MiddleRight, MiddleCenter };
enum class TextOverflow : std::uint8_t { RunOn, Ellipsis };

struct TextMargins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    friend bool operator==(const TextMargins&, const TextMargins&) = default;
};

// A text laid out in a box whose top left corner is the scene object's place. Writing anything only notes it; what asks
// for measures lays the text out, without touching the graphics, and drawing makes the letters' pictures.
class TextPart : public GlyphMesh
{
public:
    // Parts of a text, by its bytes, may have colours of their own, times the text's.
    struct ColorRange {
        std::size_t first;
        std::size_t end;
        base::Color color;
        friend bool operator==(const ColorRange&, const ColorRange&) = default;
    };
    void SetText(std::string_view to, std::vector<ColorRange> colors = {}); // in order; without marks only
    const std::string& GetText() const { return text; }
    void SetFont(FontFace* to);
    FontFace* Font() const { return font; }

    struct Settings {
        float size = 36; // in the scene's units
        base::Vector2 area{0, 0}; // 0 is no limit
        TextMargins margins;
        TextAlign align = TextAlign::TopLeft;
        TextOverflow overflow = TextOverflow::RunOn;
        bool wrap = true;
        bool rich = false; // <color=#RRGGBB>, <b>, <i>, <size=80%> and their ends
        bool autoSize = false; // the largest size from `least` to `most` that fits the area
        float leastSize = 0;
        float mostSize = 0;
        // Hundredths of the size, added between lines, letters and paragraphs.
        float lineSpacing = 0;
        float lineSpacingAdjustment = 0;
        float characterSpacing = 0;
        float paragraphSpacing = 0;

        friend bool operator==(const Settings&, const Settings&) = default;
    };
    const Settings& GetSettings() const { return settings; }
    void SetSettings(const Settings& to);
    // Set(&Settings::size, 14)
    template <class T>
    void Set(T Settings::*field, std::type_identity_t<T> to)
    {
        if (settings.*field == to)
            return;
        settings.*field = std::move(to);
        dirty = true;
    }

    // Characters count without mark-up; spaces at a line's end belong to it, but aren't visible.
    struct Line {
        int first = 0;
        int end = 0; // behind its last character
        int firstVisible = 0;
        int lastVisible = -1; // less than the first in an empty line
        float left = 0;
        float top = 0; // y up, so 0 and less
        float width = 0;
        float height = 0;
        bool splitsWord = false; // ends inside a word that was too long for it
        bool cut = false; // ends with "…"
    };

    // Each lays out first when something has changed.
    base::Rect Bounds(); // around the lines, y up
    std::span<const Line> Lines(); // none for an empty text
    bool IsOverflowing();
    bool HadToSplitWord();
    float UsedSize();

    // For text fields with a single line: where the character begins, from the left edge of the area; and the character
    // whose beginning is nearest.
    float PlaceOf(int character);
    int CharacterAt(float place);

    void Prepare() override;

private:
    enum class Kind : std::uint8_t { Visible, Space, LineBreak };
    struct Character {
        const FontFace::Letter* letter;
        float advance; // to the next letter, in parts of the size
        std::uint16_t style;
        Kind kind;
        bool mayBeginLine;
    };

    void ReadCharacters();
    void Layout();
    void LayoutAt(float size);
    void BreakLines(float room);
    void Cut(Line& line, float room);
    float AdvanceOf(const Character& c) const { return c.advance * sizes[c.style] + letterSpacing; }
    float SizeOf(const TextStyle& style) const { return style.absolute ? style.size : usedSize * style.size; }

    std::string text;
    std::vector<ColorRange> colorRanges;
    base::Ref<FontFace> font;
    Settings settings;

    std::vector<Character> characters;
    std::vector<TextStyle> styles;
    std::vector<Line> lines;
    std::vector<float> sizes; // of the styles
    base::Rect bounds;
    float usedSize = 0;
    float letterSpacing = 0;
    bool overflowing = false;
    bool charactersDirty = true;
    bool readMarks = false; // whether the characters were read as rich text
    bool dirty = true;
    bool glyphsDirty = true;
};

}
