#include "platform/text/text_part.h"

#include "platform/text/markup.h"

namespace platform
{

namespace
{

constexpr char32_t ellipsis = 0x2026;
constexpr float boldWeight = 0.18f;
constexpr float slantOfItalics = 0.2f;

bool IsSpace(char32_t c)
{
    return c == ' ' || c == '\t' || c == 0x3000;
}

// Scripts without spaces break between any two characters.
bool BreaksAnywhere(char32_t c)
{
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00)
        || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x30000);
}

// Marks that may not begin a line.
bool ClosesAWord(char32_t c)
{
    static constexpr std::u32string_view marks = U"、。，．：；？！）」』】》〉…";
    return marks.find(c) != marks.npos;
}

struct Measured {
    FontFace* face;
    FontFace::Letter* letter;
    float size;
    float advance; // with what stands between it and the next
};

// Scratch space, kept for the next layout.
std::vector<StyledCharacter> characters;
std::vector<Measured> measured;

}

void TextPart::SetFont(FontFace* face)
{
    if (font == face)
        return;
    font = face;
    dirty = glyphsDirty = true;
}

void TextPart::Layout()
{
    if (!dirty)
        return;
    dirty = false;
    glyphsDirty = true;
    placed.clear();
    lines.clear();
    places.clear();
    bounds = {};
    overflowing = false;
    usedSize = settings.size;
    if (!font)
        return;
    ReadMarkup(text, settings.rich, characters);
    if (!settings.autoSize) {
        LayoutAt(settings.size);
        return;
    }
    // In steps of half a unit.
    int least = static_cast<int>(settings.leastSize * 2),
        most = std::max(least, static_cast<int>(settings.mostSize * 2));
    while (least < most) {
        const int middle = (least + most + 1) / 2;
        LayoutAt(static_cast<float>(middle) / 2);
        (overflowing ? most : least) = overflowing ? middle - 1 : middle;
    }
    LayoutAt(static_cast<float>(least) / 2);
}

void TextPart::LayoutAt(float size)
{
    usedSize = size;
    placed.clear();
    lines.clear();
    overflowing = false;
    const float hundredth = size / 100;
    const auto count = static_cast<int>(characters.size());
    const auto at = [](int i) { return static_cast<std::size_t>(i); };

    measured.resize(characters.size());
    for (int i = 0; i < count; ++i) {
        const StyledCharacter& c = characters[at(i)];
        Measured& m = measured[at(i)];
        m.letter = &font->Find(c.character, m.face);
        m.size = c.absolute ? c.size : size * c.size;
        m.advance = c.character == '\n' ? 0 : m.letter->advance * m.size + settings.characterSpacing * hundredth;
        if (i > 0 && m.face == measured[at(i - 1)].face)
            measured[at(i - 1)].advance += m.face->Kerning(*measured[at(i - 1)].letter, *m.letter) * m.size;
    }

    // Lines as ranges of characters.
    struct Range {
        int first, end;
        bool paragraph; // ends with a line break
    };
    static std::vector<Range> ranges;
    ranges.clear();
    const float room = settings.area.x - settings.margins.left - settings.margins.right;
    const bool wraps = settings.wrap && room > 0;
    int first = 0, lastBreak = -1;
    float width = 0;
    for (int i = 0; i < count; ++i) {
        const char32_t c = characters[at(i)].character;
        if (c == '\n') {
            ranges.push_back({first, i, true});
            first = i + 1;
            lastBreak = -1;
            width = 0;
            continue;
        }
        if (i > first && !IsSpace(c)) {
            const char32_t before = characters[at(i - 1)].character;
            if (IsSpace(before) || before == '-' || ((BreaksAnywhere(c) || BreaksAnywhere(before)) && !ClosesAWord(c)))
                lastBreak = i;
        }
        width += measured[at(i)].advance;
        if (!wraps || IsSpace(c) || width <= room + 0.01f || i == first)
            continue;
        const int end = lastBreak > first ? lastBreak : i;
        ranges.push_back({first, end, false});
        first = end;
        lastBreak = -1;
        width = 0;
        i = end - 1;
    }
    ranges.push_back({first, count, true});

    // Their heights.
    const float pitch = font->LinePitch() * size;
    const float step = std::max(0.0f, pitch + (settings.lineSpacing + settings.lineSpacingAdjustment) * hundredth);
    const float paragraph = settings.paragraphSpacing * hundredth;
    float height = pitch;
    for (std::size_t i = 0; i + 1 < ranges.size(); ++i)
        height += step + (ranges[i].paragraph ? paragraph : 0);
    const float roomHeight = settings.area.y - settings.margins.top - settings.margins.bottom;
    overflowing = roomHeight > 0 && height > roomHeight + 0.01f;
    std::size_t shown = ranges.size();
    if (overflowing && settings.overflow == TextOverflow::Ellipsis) {
        height = pitch;
        for (shown = 1; shown < ranges.size(); ++shown) {
            const float next = step + (ranges[shown - 1].paragraph ? paragraph : 0);
            if (height + next > roomHeight + 0.01f)
                break;
            height += next;
        }
    }

    const bool middle = settings.align >= TextAlign::MiddleLeft;
    float top = -settings.margins.top - (middle ? (roomHeight - height) / 2 : 0);
    bounds = {0, 0, 0, height};
    float left = 0, right = 0;
    places.assign(characters.size() + 1, {});
    for (std::size_t i = 0; i < shown; ++i) {
        Range range = ranges[i];
        Line line{range.first, range.first - 1, 0};
        float x = 0;
        for (int k = range.first; k < range.end; ++k) {
            x += measured[at(k)].advance;
            if (!IsSpace(characters[at(k)].character)) {
                line.lastVisible = k;
                line.width = x;
            }
        }
        while (line.firstVisible < line.lastVisible && IsSpace(characters[at(line.firstVisible)].character))
            ++line.firstVisible;
        const bool wide = room > 0 && line.width > room + 0.01f;
        overflowing |= wide;
        Measured dots{};
        const bool cut
            = settings.overflow == TextOverflow::Ellipsis && (wide || (i + 1 == shown && shown < ranges.size()));
        if (cut) {
            dots.letter = &font->Find(ellipsis, dots.face);
            dots.advance = dots.letter->advance * size;
            while (range.end > range.first
                && (line.width + dots.advance > room || IsSpace(characters[at(range.end - 1)].character)
                    || range.end - 1 > line.lastVisible)) {
                --range.end;
                if (range.end <= line.lastVisible)
                    line.width -= measured[at(range.end)].advance;
            }
            line.lastVisible = std::min(line.lastVisible, range.end - 1);
            line.width += dots.advance;
        }
        const bool centered = settings.align == TextAlign::TopCenter || settings.align == TextAlign::MiddleCenter;
        const bool rightward = settings.align == TextAlign::TopRight || settings.align == TextAlign::MiddleRight;
        x = settings.margins.left + (centered ? (room - line.width) / 2 : rightward ? room - line.width : 0);
        left = i == 0 ? x : std::min(left, x);
        right = i == 0 ? x + line.width : std::max(right, x + line.width);
        const float baseline = top - font->BaselineFromTop() * size;
        for (int k = range.first; k < range.end; ++k) {
            const StyledCharacter& c = characters[at(k)];
            const Measured& m = measured[at(k)];
            places[at(k)] = {x, top};
            if (!IsSpace(c.character))
                placed.push_back({m.face, m.letter, {x, baseline}, m.size, c.color, c.italic ? slantOfItalics : 0,
                    c.bold ? boldWeight : 0});
            x += m.advance;
        }
        places[at(range.end)] = {x, top};
        if (cut)
            placed.push_back({dots.face, dots.letter, {x, baseline}, size, base::Color::White, 0, 0});
        lines.push_back(line);
        top -= step + (range.paragraph ? paragraph : 0);
    }
    if (placed.empty() && lines.size() <= 1) {
        bounds = {};
        return;
    }
    bounds = {left, -settings.margins.top - (middle ? (roomHeight - height) / 2 : 0) - height, right - left, height};
}

base::Rect TextPart::Bounds()
{
    Layout();
    return bounds;
}

const std::vector<TextPart::Line>& TextPart::Lines()
{
    Layout();
    return lines;
}

bool TextPart::IsOverflowing()
{
    Layout();
    return overflowing;
}

bool TextPart::HadToSplitWord()
{
    Layout();
    for (std::size_t i = 0; i + 1 < lines.size(); ++i)
        if (lines[i].lastVisible >= lines[i].firstVisible && lines[i].lastVisible == lines[i + 1].firstVisible - 1)
            return true;
    return false;
}

float TextPart::UsedSize()
{
    Layout();
    return usedSize;
}

base::Vector2 TextPart::PlaceOf(int character)
{
    Layout();
    return places.empty() ? base::Vector2()
                          : places[std::min(static_cast<std::size_t>(std::max(character, 0)), places.size() - 1)];
}

void TextPart::Prepare()
{
    Layout();
    if (!std::exchange(glyphsDirty, false))
        return;
    std::vector<Glyph> glyphs;
    std::vector<base::Ref<FieldTexture>> pages;
    glyphs.reserve(placed.size());
    for (const Placed& p : placed) {
        p.face->Render(*p.letter);
        if (p.letter->page < 0)
            continue;
        FieldTexture* page = p.face->Pages()[static_cast<std::size_t>(p.letter->page)];
        const auto known = std::find(pages.begin(), pages.end(), page);
        Glyph glyph;
        glyph.page = static_cast<std::uint16_t>(known - pages.begin());
        if (known == pages.end())
            pages.push_back(page);
        const base::Rect& box = p.letter->box;
        glyph.box = {p.pen.x + box.x * p.size, p.pen.y + box.y * p.size, box.width * p.size, box.height * p.size};
        glyph.uv = p.letter->uv;
        glyph.color = p.color;
        glyph.slant = p.slant * glyph.box.height;
        glyph.weight = p.weight;
        glyphs.push_back(glyph);
    }
    SetPages(std::move(pages));
    SetGlyphs(std::move(glyphs));
}

}
