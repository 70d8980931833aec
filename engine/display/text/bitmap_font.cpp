/*
 * Turns the frames of a graphic's first sequence into glyphs and sets texts with them as
 * positioned letters. AddGlyphs runs at construction and again whenever the graphic reports a
 * load. ComputeSprites decodes the text and feeds a Setter that lives for one call: it gathers
 * characters into a word, decides at the word's end whether it still fits, and aligns a line's
 * letters when the line is closed. Letters keep their byte position in the text, so that callers
 * can find them again.
 */
#include "engine/display/text/bitmap_font.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "platform/text/markup.h"

namespace engine
{

using namespace base::literals;

namespace
{

constexpr char32_t noBreakSpace = 0xA0;

// None unless there is one for each frame.
std::vector<std::int32_t> NumbersOfFrames(const base::Json& data, base::Symbol key, std::int32_t frames)
{
    std::vector<std::int32_t> numbers;
    for (const base::Json& number : data[key].Items())
        numbers.push_back(number.To(0));
    // A list of the wrong length is dropped whole, so that callers can index the result by frame
    // once they know it isn't empty.
    if (std::ssize(numbers) != frames)
        numbers.clear();
    return numbers;
}

}

BitmapFont::BitmapFont(GraphicDef& definition) : graphic(&definition)
{
    definition.SetDrawableRefCount(definition.DrawableRefCount() + 1); // its letters stay loaded
    AddGlyphs(definition);
    // The call above serves a graphic that is already loaded, this one later loads.
    definition.OnLoaded.Add(base::Bind<&BitmapFont::AddGlyphs>(this));
}

void BitmapFont::AddGlyphs(GraphicDef& definition)
{
    const base::Json& data = definition.AdditionalData;
    if (&definition != graphic || definition.Sequences.empty() || data.IsNothing())
        return;
    const SpriteSequenceDef& sequence = *definition.Sequences[0];
    lineHeight = std::max(lineHeight, data.Read("line_height"_sym, 0.f));
    const auto characters = NumbersOfFrames(data, "codepoints"_sym, sequence.Length);
    const auto advances = NumbersOfFrames(data, "advances"_sym, sequence.Length);
    for (std::size_t i = 0; i < std::size_t(sequence.Length); ++i) {
        // Without a list, frame 0 is the space (32) and frame 223 is 255; from frame 224 on it
        // wraps to 0.
        const char32_t character = characters.empty() ? (i + ' ') % 256 : char32_t(characters[i]);
        // The first frame of a character wins, so repeated loads leave known glyphs as they are.
        if (glyphs.Contains(character))
            continue;
        const base::Rect& pixels = sequence.PixelRects[i];
        const base::Vector2 offset = sequence.CenterPoints[i];
        // With y up, a glyph's bottom edge lies at offset.y - height: a frame 30 high with offset
        // -4 needs a line of 34. The space shows nothing, so its frame doesn't count.
        if (character != ' ')
            lineHeight = std::max(lineHeight, pixels.height - offset.y);
        const std::int32_t advance = advances.empty() ? std::int32_t(pixels.width) : advances[i];
        glyphs.Add(character, Glyph{sequence.Rects[i], offset, advance, sequence.TextureIDs[i]});
    }
}

const BitmapFont::Glyph* BitmapFont::GlyphOf(char32_t character) const
{
    const Glyph* glyph = glyphs.Find(character);
    return glyph ? glyph : glyphs.Find(U' ');
}

// Adds advances only, without the offsets. Missing characters count as a space, or as nothing if
// the font has none, just as Place treats them.
float BitmapFont::GetStringWidth(std::u32string_view text) const
{
    std::int32_t width = 0;
    for (const char32_t character : text)
        if (const Glyph* glyph = GlyphOf(character))
            width += glyph->advance;
    return float(width);
}

// Fills lines word by word.
class BitmapFont::Setter
{
public:
    // The font is kept by reference and must outlive the setter. An unknown alignment counts as
    // left. The line step is cut to whole pixels: spacing 1.2 at height 33 gives 39.
    Setter(const BitmapFont& font, float areaWidth, std::string_view align, float lineSpacing)
        : font(font),
          areaWidth(areaWidth),
          share(align == "center"    ? 0.5f
                  : align == "right" ? 1.f
                                     : 0.f),
          lineStep(std::trunc(lineSpacing * font.lineHeight))
    {
    }

    void Add(char32_t character, std::size_t at)
    {
        word += character;
        places.push_back(at);
        // The sign stays with the word before it, and what follows is measured as a word of its
        // own, so a line can break in between.
        if (character == '-' || character == '/') {
            EndWord();
            space = false;
        }
    }
    void Space()
    {
        // Places the word so far together with the space before it. In a run of spaces the word is
        // empty, and each space still widens the line.
        EndWord();
        space = true;
    }
    void EndLine()
    {
        EndWord();
        BreakLine();
    }
    Layout Result()
    {
        if (lacksLetters)
            base::Log::Error("No valid codepoints!");
        return std::move(layout);
    }

private:
    void EndWord()
    {
        float width = font.GetStringWidth(word);
        const float spaceWidth = space ? font.GetStringWidth(U" ") : 0;
        if (!firstWord && !word.empty() && areaWidth <= lineWidth + spaceWidth + width)
            BreakLine();
        // A single letter is placed even if it is wider than the area, otherwise this would not
        // end.
        while (word.size() > 1 && width > areaWidth) {
            Split();
            width = font.GetStringWidth(word);
        }
        if (space) { // still on this line
            Place(U' ', 0);
            lineWidth += spaceWidth;
        }
        for (std::size_t i = 0; i < word.size(); ++i)
            Place(word[i], places[i]);
        lineWidth += width;
        firstWord = firstWord && word.empty();
        word.clear();
        places.clear();
        space = false;
    }

    // Sets as much of the word as a line holds, with a hyphen.
    void Split()
    {
        layout.splitWord = true;
        const auto widthOf
            = [&](std::size_t letters) { return font.GetStringWidth(std::u32string_view(word).substr(0, letters)); };
        const float hyphenWidth = font.GetStringWidth(U"-");
        std::size_t head = word.size() - 1;
        // The hyphen takes the place of the last letter. With letters 10 wide, a hyphen of 5 and
        // area 45, head stops at 4, and three letters and the hyphen are set, 35 wide. At head 1
        // the letter goes without a hyphen, so each call shortens the word.
        while (head > 1 && (widthOf(head) >= areaWidth || widthOf(head - 1) + hyphenWidth > areaWidth))
            --head;
        const bool hyphen = head > 1;
        head -= hyphen;
        for (std::size_t i = 0; i < head; ++i)
            Place(word[i], places[i]);
        lineWidth = widthOf(head);
        if (hyphen) {
            // The hyphen gets the position of the first letter carried over, so it takes that
            // letter's colour; this must be read before the erase.
            Place(U'-', places[head]);
            lineWidth += hyphenWidth;
        }
        word.erase(0, head);
        places.erase(places.begin(), places.begin() + std::ptrdiff_t(head));
        BreakLine();
    }

    // The first letter of a line stands at its edge, whatever its offset and the spaces before it.
    void Place(char32_t character, std::size_t at)
    {
        const Glyph* glyph = font.GlyphOf(character);
        if (!glyph) {
            lacksLetters = true;
            return;
        }
        const bool isFirst = layout.letters.size() == lineStart;
        if (character != ' ' && character != noBreakSpace)
            layout.letters.push_back(
                {isFirst ? 0 : pen - glyph->offset.x, glyph->offset.y + top, glyph->uv, glyph->textureID, at});
        // The next letter follows from the real edge of this one: with offset 2 and advance 10 the
        // pen goes to 12, and a letter with offset 3 stands at 9.
        if (isFirst)
            pen = glyph->offset.x;
        pen += float(glyph->advance);
    }

    void BreakLine()
    {
        // Known only now that the line is complete. Centred in 200, a line of 145 moves by 27. The
        // loop leaves lineStart at the next line's first letter.
        const float shift = std::trunc((areaWidth - lineWidth) * share);
        for (; lineStart < layout.letters.size(); ++lineStart)
            layout.letters[lineStart].x += shift;
        ++layout.lines;
        top -= lineStep;
        lineWidth = pen = 0;
        firstWord = true;
        space = false;
    }

    const BitmapFont& font;
    const float areaWidth;
    const float share; // of what is left in a line that goes before it
    const float lineStep;
    Layout layout;
    std::u32string word;
    std::vector<std::size_t> places; // of its characters in the text
    bool space = false; // before the word
    bool firstWord = true;
    bool lacksLetters = false; // and a space to stand for them
    std::size_t lineStart = 0; // its first letter
    float lineWidth = 0;
    float pen = 0;
    float top = 0;
};

BitmapFont::Layout BitmapFont::ComputeSprites(
    std::string_view text, float areaWidth, std::string_view align, float lineSpacing) const
{
    Setter setter(*this, areaWidth, align, lineSpacing);
    // NextCharacter moves `at` on, so the loop has no step of its own. Of "\r\n" the first is
    // skipped to get one break; a lone '\r' breaks as well.
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t place = at;
        const char32_t character = base::NextCharacter(text, at);
        if (character == platform::LiteralSign || (character == '\r' && at < text.size() && text[at] == '\n'))
            continue;
        if (character == '\r' || character == '\n')
            setter.EndLine();
        else if (character == ' ')
            setter.Space();
        else
            setter.Add(character, place);
    }
    // Flushes the last word and line. Even an empty text thus has one line, and "a\n" has two.
    setter.EndLine();
    return setter.Result();
}

}
