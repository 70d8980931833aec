/*
 * Lays out a text in lines and turns it into glyphs for drawing. The setters just mark what is
 * outdated, and the queries call Layout, which does the work when needed. It reads the text into
 * characters, breaks them into lines and places these, repeatedly if it has to find the size.
 * Prepare then converts the lines to glyphs, drawing missing letters into the atlas. Advances are
 * kept relative to the font size, so trying another size doesn't require reading the text again.
 * Heights grow upwards, so lines lie at negative positions below the top.
 */
#include "platform/text/text_part.h"

#include "base/text.h"

namespace platform
{

namespace
{

constexpr char32_t ellipsis = 0x2026;
constexpr float boldWeight = 0.12f;
constexpr float slantOfItalics = 0.2f;
constexpr float tolerance = 0.01f; // lets a text fit into its own measured width

bool IsSpace(char32_t c)
{
    // The no-break spaces U+00A0 and U+2007 are missing on purpose of layout: they count as
    // visible characters and don't allow a break.
    return c == ' ' || c == '\t' || c == 0x3000 || (c >= 0x2000 && c < 0x200C && c != 0x2007);
}

// Scripts without spaces, which can break between any two characters.
bool BreaksAnywhere(char32_t c)
{
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00)
        || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x30000);
}

bool IsOneOf(char32_t c, std::u32string_view characters)
{
    return characters.find(c) != characters.npos;
}

bool MayBreakBetween(char32_t before, char32_t c)
{
    if (IsSpace(c))
        return false; // a space may extend beyond the end of the line
    if (IsSpace(before))
        return true;
    // Among ASCII characters, a hyphen allows a break before a letter, as in "well-known", but not
    // before a digit, as in "3-4".
    if (before < 0x80 && c < 0x80)
        return before == '-' && (c | 32) >= 'a' && (c | 32) <= 'z';
    // Closing punctuation may not begin a line, and opening brackets and quotes may not end one.
    return (BreaksAnywhere(c) || BreaksAnywhere(before)) && !IsOneOf(c, U"、。，．：；？！）」』】》〉”’…%,.!?:;)")
        && !IsOneOf(before, U"（「『【《〈“‘(");
}

}

void TextPart::SetText(std::string_view to)
{
    if (text == to)
        return;
    text = to;
    charactersDirty = dirty = true;
}

void TextPart::SetFont(FontFace* to)
{
    if (font == to)
        return;
    font = to;
    charactersDirty = dirty = true;
}

void TextPart::SetSettings(const Settings& to)
{
    if (settings == to)
        return;
    settings = to;
    // The characters stay valid unless `rich` changes, which Layout detects through readMarks.
    dirty = true;
}

void TextPart::ReadCharacters()
{
    charactersDirty = false;
    readMarks = settings.rich;
    characters.clear();
    // `add` reads the current character from c and the one before it from `before`.
    char32_t before = '\n', c = 0;
    const auto add = [&](std::uint16_t style) {
        const FontFace::Letter& letter = font->Find(c);
        const Kind kind = c == '\n' ? Kind::LineBreak : IsSpace(c) ? Kind::Space : Kind::Visible;
        // Kerning is part of the left letter's advance, so the later steps need not know about it.
        // Glyph indices of different files can't be compared, hence the check for the same file.
        if (!characters.empty() && characters.back().letter->file == letter.file)
            characters.back().advance += letter.file->Kerning(*characters.back().letter->letter, *letter.letter);
        characters.push_back({&letter, letter.letter->advance, style, kind, MayBreakBetween(before, c)});
        before = c;
    };
    if (settings.rich) {
        std::uint16_t style = 0;
        for (Markup markup(text, styles); markup.Next(c, style);)
            add(style);
    } else {
        styles.assign(1, {});
        for (std::size_t at = 0; at < text.size();) {
            // Without mark-up there is nothing to escape, so the sign is simply dropped.
            if (text[at] == LiteralSign) {
                ++at;
                continue;
            }
            c = base::NextCharacter(text, at);
            add(0);
        }
    }
}

void TextPart::Layout()
{
    if (!dirty)
        return;
    // Cleared first, because HadToSplitWord below calls Layout again and would otherwise recurse
    // without end.
    dirty = false;
    glyphsDirty = true;
    lines.clear();
    bounds = {};
    overflowing = false;
    usedSize = settings.size;
    if (!font)
        return;
    // Kept characters point to letters of the font, so a new font also requires reading them
    // again.
    if (charactersDirty || readMarks != settings.rich)
        ReadCharacters();
    if (!settings.autoSize) {
        LayoutAt(settings.size);
        return;
    }
    // Searches in steps of half a unit.
    int least = static_cast<int>(settings.leastSize * 2);
    // The sizes are doubled to whole numbers. A largest size below the least one is raised to it,
    // so the search range is never negative.
    int most = std::max(least, static_cast<int>(settings.mostSize * 2));
    // Finds the largest size that fits without splitting a word. The middle is rounded up, as
    // `least = middle` would otherwise repeat forever with two sizes left. From 10 to 13, 12 is
    // tried first, which is size 6; if it fits, 13 follows, otherwise the next try is 11.
    while (least < most) {
        const int middle = (least + most + 1) / 2;
        LayoutAt(static_cast<float>(middle) / 2);
        if (overflowing || HadToSplitWord())
            most = middle - 1;
        else
            least = middle;
    }
    // The last try may have been a size that was too large, so the result is laid out once more.
    // The least size is used even if the text doesn't fit.
    LayoutAt(static_cast<float>(least) / 2);
}

// Computes the characters and width of each line.
void TextPart::BreakLines(float room)
{
    // Takes as many characters as fit, and returns to the last possible break when one goes beyond
    // the room. With advances of 1 and a room of 4, "ab cd" overflows at 'd'; the line then ends
    // before 'c' with a width of 2, and reading continues at 'c'.
    lines.clear();
    const int count = static_cast<int>(characters.size());
    if (count == 0)
        return;
    Line line;
    // `width` includes spaces, while the line's own width ends with its last visible character, so
    // trailing spaces don't affect the alignment.
    float width = 0, widthAtBreak = 0;
    int lastBreak = 0, visibleAtBreak = -1;
    const auto finish = [&](int end) {
        line.end = end;
        lines.push_back(line);
        // A last visible character before the first one means that the line has none yet.
        line = {.first = end, .firstVisible = end, .lastVisible = end - 1};
        width = 0;
    };
    for (int i = 0; i < count; ++i) {
        const Character& c = characters[static_cast<std::size_t>(i)];
        if (c.kind == Kind::LineBreak) {
            // The line break belongs to the line that it ends.
            finish(i + 1);
            continue;
        }
        // Remembers the line as it was before this character, in case it has to end here.
        if (c.mayBeginLine && i > line.first) {
            lastBreak = i;
            widthAtBreak = line.width;
            visibleAtBreak = line.lastVisible;
        }
        width += AdvanceOf(c);
        if (c.kind == Kind::Space)
            continue;
        // The first character of a line stays even if it is too wide; otherwise the same position
        // would be tried forever.
        if (width > room && i > line.first) {
            // A break from an earlier line doesn't count. Without one in this line, the word is
            // split before the current character.
            if (lastBreak > line.first) {
                line.width = widthAtBreak;
                line.lastVisible = visibleAtBreak;
                i = lastBreak;
            } else
                line.splitsWord = true;
            // The loop's increment undoes the decrement, so the character is read again as the
            // first of the new line.
            finish(i--);
            continue;
        }
        if (line.lastVisible < line.firstVisible)
            line.firstVisible = i;
        line.lastVisible = i;
        line.width = width;
    }
    // Also adds an empty line after a line break at the end of the text.
    finish(count);
}

// Shortens the line to make room for "…".
void TextPart::Cut(Line& line, float room)
{
    line.cut = true;
    // The sign has the plain text's size, whatever the style of the letters before it.
    const float sign = font->Find(ellipsis).letter->advance * usedSize;
    line.width = 0;
    int end = line.first;
    float width = 0;
    for (int i = line.first; i <= line.lastVisible; ++i) {
        const Character& c = characters[static_cast<std::size_t>(i)];
        width += AdvanceOf(c);
        // Each character must leave room for the sign. With a room of 10, a sign of 2 and advances
        // of 3, two characters remain, as the third would need 11; the width becomes 8. If not
        // even one fits, the sign stands alone.
        if (width + sign > room)
            break;
        // Ends behind a visible character, so that no space precedes the sign.
        if (c.kind == Kind::Visible) {
            end = i + 1;
            line.width = width;
        }
    }
    line.end = end;
    line.lastVisible = end - 1;
    line.width += sign;
}

void TextPart::LayoutAt(float size)
{
    usedSize = size;
    overflowing = false;
    bounds = {};
    // Spacings are given in hundredths of the font size and so grow with it.
    const float hundredth = size / 100;
    letterSpacing = settings.characterSpacing * hundredth;
    sizes.resize(styles.size());
    for (std::size_t i = 0; i < styles.size(); ++i)
        sizes[i] = SizeOf(styles[i]);

    constexpr float endless = std::numeric_limits<float>::max();
    const TextMargins& margins = settings.margins;
    const float width = settings.area.x - margins.left - margins.right;
    const float height = settings.area.y - margins.top - margins.bottom;
    // An area of 0 or less sets no limit in that direction. Margins larger than the area leave a
    // room of 0, not a negative one.
    const float room = settings.area.x > 0 ? std::max(width, 0.0f) + tolerance : endless;
    const float roomDown = settings.area.y > 0 ? std::max(height, 0.0f) + tolerance : endless;
    // Without wrapping, only line breaks in the text start a new line.
    BreakLines(settings.wrap ? room : endless);
    if (lines.empty())
        return;

    // From the top of the first line down.
    const float pitch = font->LinePitch();
    const float spacing = (settings.lineSpacing + settings.lineSpacingAdjustment) * hundredth;
    float down = 0, bottom = 0;
    std::size_t shown = 0;
    for (Line& line : lines) {
        // The largest letter sets the height of the line, but smaller letters don't reduce it
        // below that of the plain size.
        float largest = size;
        if (styles.size() > 1)
            for (int i = line.first; i < line.end; ++i)
                largest = std::max(largest, sizes[characters[static_cast<std::size_t>(i)].style]);
        line.height = pitch * largest;
        line.top = -down;
        if (down + line.height > roomDown) {
            overflowing = true;
            // The first line is kept even if it is too high, so that something remains visible.
            if (settings.overflow == TextOverflow::Ellipsis && shown > 0)
                break;
        }
        ++shown;
        bottom = std::max(bottom, down + line.height);
        // Negative spacing may make lines overlap, but never places one above its predecessor.
        // `bottom` leaves out the spacing after the last line.
        down += std::max(0.0f, line.height + spacing);
        if (line.end > line.first && characters[static_cast<std::size_t>(line.end) - 1].kind == Kind::LineBreak)
            down += settings.paragraphSpacing * hundredth;
    }
    if (settings.overflow == TextOverflow::Ellipsis) {
        const bool more = shown < lines.size();
        lines.resize(shown);
        // Cuts lines that are too wide, and the last one shown if others were left out below it,
        // even when it fits.
        for (Line& line : lines)
            if (line.width > room || (more && &line == &lines.back())) {
                overflowing = true;
                Cut(line, room);
            }
    }

    const TextAlign align = settings.align;
    const bool centered = align == TextAlign::TopCenter;
    const bool rightward = align == TextAlign::TopRight || align == TextAlign::MiddleRight;
    // Relies on the order of TextAlign, in which the middle alignments come after the top ones.
    const bool middle = align >= TextAlign::MiddleLeft && settings.area.y > 0;
    // With a height of 100 and text 40 high, the first line starts 30 lower. Text that is too high
    // gives a negative shift and extends equally above and below.
    const float top = -margins.top - (middle ? (height - bottom) / 2 : 0);
    float left = endless, right = -endless;
    for (Line& line : lines) {
        overflowing |= line.width > room;
        // Without an area width, the text is aligned to the left margin itself: centred text
        // extends half its width to either side.
        const float rest = settings.area.x > 0 ? width - line.width : -line.width;
        line.left = margins.left + (centered ? rest / 2 : rightward ? rest : 0);
        line.top += top;
        left = std::min(left, line.left);
        right = std::max(right, line.left + line.width);
    }
    // The rectangle starts at its lower edge, hence the top minus the height.
    bounds = {left, top - bottom, right - left, bottom};
}

base::Rect TextPart::Bounds()
{
    Layout();
    return bounds;
}

std::span<const TextPart::Line> TextPart::Lines()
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
    return std::any_of(lines.begin(), lines.end(), [](const Line& line) { return line.splitsWord; });
}

float TextPart::UsedSize()
{
    Layout();
    return usedSize;
}

float TextPart::PlaceOf(int character)
{
    Layout();
    if (lines.empty())
        return 0;
    // Works on the first line alone. Positions beyond its end give the end, negative ones the
    // start.
    float place = lines[0].left;
    for (int i = 0; i < std::min(character, lines[0].end); ++i)
        place += AdvanceOf(characters[static_cast<std::size_t>(i)]);
    return place;
}

int TextPart::CharacterAt(float wanted)
{
    Layout();
    if (lines.empty())
        return 0;
    float place = lines[0].left;
    int character = 0;
    for (; character < lines[0].end; ++character) {
        const float advance = AdvanceOf(characters[static_cast<std::size_t>(character)]);
        // Finds the gap between characters nearest to the place. With advances of 10 from 0, 14
        // gives 1, as it is below 15, and 16 gives 2. Places beyond the line give its end.
        if (wanted < place + advance / 2)
            break;
        place += advance;
    }
    return character;
}

void TextPart::Prepare()
{
    Layout();
    // Layout sets this flag whenever it has run, so unchanged texts keep their glyphs.
    if (!std::exchange(glyphsDirty, false))
        return;
    std::vector<Glyph> glyphs;
    std::vector<base::Ref<FieldTexture>> pages;
    glyphs.reserve(characters.size() + 1);
    const auto add = [&](const FontFace::Letter& shown, const TextStyle& style, float size, float x, float baseline) {
        FontFile::Letter& letter = *shown.letter;
        // Must come first, as the page, box and uv are filled in by drawing. Letters without an
        // image have no page and produce no glyph.
        shown.file->Draw(letter);
        if (!letter.page)
            return;
        // A glyph stores the index of its page in this text's own list, which holds each page
        // once.
        auto page = std::find(pages.begin(), pages.end(), letter.page);
        if (page == pages.end())
            page = pages.insert(page, letter.page);
        const float slant = style.italic ? slantOfItalics : 0;
        const base::Rect& box = letter.box;
        Glyph glyph;
        // Slanting moves points sideways by their height above the baseline, so the lower edge
        // shifts too: a box starting at -0.25 moves left by 0.05 font sizes. `slant` below is the
        // further shift of the upper edge.
        glyph.box = {x + (box.x + slant * box.y) * size, baseline + box.y * size, box.width * size, box.height * size};
        glyph.uv = letter.uv;
        glyph.color = style.color;
        glyph.slant = slant * glyph.box.height;
        glyph.weight = shown.weight + (style.bold ? boldWeight : 0);
        glyph.page = static_cast<std::uint16_t>(page - pages.begin());
        glyphs.push_back(glyph);
    };
    for (const Line& line : lines) {
        // Larger letters move the baseline down. It is rounded, so that texts at whole pixels are sharp.
        const float baseline = std::round(line.top - font->BaselineFromTop() * line.height / font->LinePitch());
        float x = line.left;
        for (int i = line.first; i < line.end; ++i) {
            const Character& c = characters[static_cast<std::size_t>(i)];
            if (c.kind == Kind::Visible)
                add(*c.letter, styles[c.style], sizes[c.style], x, baseline);
            x += AdvanceOf(c);
        }
        // Cut has set the line's end, so x is now right behind the last character kept. Style and
        // size match the width that Cut reserved for the sign.
        if (line.cut)
            add(font->Find(ellipsis), {}, usedSize, x, baseline);
    }
    SetPages(std::move(pages));
    SetGlyphs(std::move(glyphs));
}

}
