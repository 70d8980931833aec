#pragma once

#include "platform/graphics/glyph_mesh.h"
#include "platform/text/font_face.h"
#include "platform/text/markup.h"

namespace platform
{

enum class TextAlign : std::uint8_t { TopLeft, TopCenter, TopRight, MiddleLeft, MiddleRight };
enum class TextOverflow : std::uint8_t { RunOn, Ellipsis };

struct TextMargins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    friend bool operator==(const TextMargins&, const TextMargins&) = default;
};

// Lays out a text in a box whose top left corner is the scene object's position. Setters only store values. The layout
// is computed when it is measured or drawn, the letters' images only when it is drawn.
class TextPart : public GlyphMesh
{
public:
    void SetText(std::string_view to);
    const std::string& GetText() const { return text; }
    void SetFont(FontFace* to);
    FontFace* Font() const { return font; }

    struct Settings {
        float size = 36; // in the scene's units
        base::Vector2 area{0, 0}; // 0: unlimited
        TextMargins margins;
        TextAlign align = TextAlign::TopLeft;
        TextOverflow overflow = TextOverflow::RunOn;
        bool wrap = true;
        bool rich = false; // reads <color=#RRGGBB>, <b>, <i>, <size=80%>
        bool autoSize = false; // uses the largest size from `least` to `most` that fits the area
        float leastSize = 0;
        float mostSize = 0;
        // Added to lines, letters and paragraphs, in hundredths of the size.
        float lineSpacing = 0;
        float lineSpacingAdjustment = 0;
        float characterSpacing = 0;
        float paragraphSpacing = 0;

        friend bool operator==(const Settings&, const Settings&) = default;
    };
    const Settings& GetSettings() const { return settings; }
    void SetSettings(const Settings& to);
    // Sets a field and invalidates the layout if it changed: Set(&Settings::size, 14)
    template <class T>
    void Set(T Settings::* field, std::type_identity_t<T> to)
    {
        if (settings.*field == to)
            return;
        settings.*field = std::move(to);
        dirty = true;
    }

    // Positions in characters without mark-up. Spaces at the end of a line belong to it, but are invisible.
    struct Line {
        int first = 0;
        int end = 0; // one after its last character
        int firstVisible = 0;
        int lastVisible = -1; // below `begin` in an empty line
        float left = 0;
        float top = 0; // y up, so never above 0
        float width = 0;
        float height = 0;
        bool splitsWord = false; // ends within a word that didn't fit
        bool cut = false; // ends with "…"
    };

    // The next methods update the layout first if needed.
    base::Rect Bounds(); // around the lines, y up
    std::span<const Line> Lines(); // empty for an empty text
    bool IsOverflowing();
    bool HadToSplitWord();
    float UsedSize();

    // For single-line fields: the x position of a character's start, from the left edge of the area, and the character
    // nearest to a position.
    float PlaceOf(int character);
    int CharacterAt(float place);

    void Prepare() override;

private:
    enum class Kind : std::uint8_t { Visible, Space, LineBreak };
    struct Character {
        const FontFace::Letter* letter;
        float advance; // distance to the next letter, relative to the size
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
    base::Ref<FontFace> font;
    Settings settings;

    std::vector<Character> characters;
    std::vector<TextStyle> styles;
    std::vector<Line> lines;
    std::vector<float> sizes; // one for each style
    base::Rect bounds;
    float usedSize = 0;
    float letterSpacing = 0;
    bool overflowing = false;
    bool charactersDirty = true;
    bool readMarks = false; // whether the text was read as rich text
    bool dirty = true;
    bool glyphsDirty = true;
};

}
