#pragma once

#include "platform/graphics/glyph_mesh.h"
#include "platform/text/font_face.h"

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
    // Characters count without mark-up.
    struct Line {
        int firstVisible = 0;
        int lastVisible = -1; // none in an empty line
        float width = 0;
    };

    void SetText(std::string text) { Change(this->text, std::move(text)); }
    const std::string& GetText() const { return text; }
    void SetFont(FontFace* face);
    FontFace* Font() const { return font; }

    struct Settings {
        float size = 36; // in the scene's units
        base::Vector2 area{0, 0};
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
    void SetSettings(const Settings& to) { Change(settings, to); }

    // Each lays out first when something has changed.
    base::Rect Bounds(); // of the lines' boxes, y up
    const std::vector<Line>& Lines();
    bool IsOverflowing();
    bool HadToSplitWord(); // a line ended inside a word
    float UsedSize();
    // The caret's place before the character, from the left edge of the text, and its line; for text fields.
    base::Vector2 PlaceOf(int character);

    void Prepare() override;

private:
    struct Placed {
        FontFace* face;
        FontFace::Letter* letter;
        base::Vector2 pen;
        float size;
        base::Color color;
        float slant;
        float weight;
    };

    template <class T>
    void Change(T& field, T to)
    {
        if (field == to)
            return;
        field = std::move(to);
        dirty = glyphsDirty = true;
    }
    void Layout();
    void LayoutAt(float size);

    std::string text;
    base::Ref<FontFace> font;
    Settings settings;
    std::vector<Placed> placed;
    std::vector<Line> lines;
    std::vector<base::Vector2> places; // of every character, and behind the last
    base::Rect bounds;
    float usedSize = 0;
    bool overflowing = false;
    bool dirty = true;
    bool glyphsDirty = true;
};

}
