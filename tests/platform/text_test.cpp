// How texts are laid out, and that what is drawn is where the layout says.
#include "base/text.h"
#include "platform/text/fonts.h"
#include "platform/text/glyph_atlas.h"
#include "platform/text/text_part.h"
#include "tests/platform/test_scene.h"

namespace platform
{
namespace
{

using Settings = TextPart::Settings;

// Widths and heights in these tests are compared with texts made by the same defaults; whoever
// changes font or size here changes what WidthOf measures too.
base::Ref<TextPart> Text(std::string_view words, const char* font = "ZhavarrBold", float size = 14)
{
    const auto text = base::New<TextPart>();
    text->SetFont(Fonts::Instance().Get(font));
    text->Set(&Settings::size, size);
    text->SetText(words);
    return text;
}

float WidthOf(std::string_view words)
{
    return Text(words)->Bounds().width;
}

// "first line|second line", without what can't be seen at a line's ends; "…" where it was cut.
std::string LinesOf(TextPart& text)
{
    // Lines count in characters and not in bytes, so the text is split first: "英" is three bytes
    // but one entry.
    std::vector<std::string> characters;
    for (std::size_t at = 0; at < text.GetText().size();) {
        std::string one;
        base::AppendCharacter(one, base::NextCharacter(text.GetText(), at));
        characters.push_back(one);
    }
    std::string all;
    for (const TextPart::Line& line : text.Lines()) {
        all += all.empty() ? "" : "|";
        // A line without anything visible has its last index before its first and adds nothing,
        // which is how "a||b" comes about.
        for (int i = line.firstVisible; i <= line.lastVisible; ++i)
            all += characters[std::size_t(i)];
        all += line.cut ? "…" : "";
    }
    return all;
}

TEST(TextLayout, LinesHaveTheHeightsThatLayoutsCountOn)
{
    struct Fact {
        const char* font;
        float topMargin;
        std::vector<std::pair<int, int>> heights; // of a line by its size
    };
    const Fact facts[] = {
        {"ZhavarrBold", 2.5f,
            {{36, 40}, {26, 30}, {22, 26}, {20, 24}, {19, 22}, {18, 21}, {16, 19}, {15, 18}, {14, 17}, {13, 16},
                {12, 15}, {11, 14}, {10, 13}, {9, 12}}},
        {"Verdana", 1.5f,
            {{20, 27}, {18, 24}, {16, 22}, {15, 21}, {14, 19}, {13, 18}, {12, 17}, {11, 16}, {10, 14}, {9, 13}}},
    };
    // The expected heights are whole units, hence a tolerance of half a unit and a little for
    // rounding. For ZhavarrBold at 14, 17 - 2.5 leaves 14.5 for the bounds.
    for (const Fact& fact : facts)
        for (const auto& [size, height] : fact.heights)
            EXPECT_NEAR(Text("Gg", fact.font, float(size))->Bounds().height + fact.topMargin, height, 0.501f)
                << fact.font << size;
}

TEST(TextLayout, BreaksLinesWhereReadersExpectIt)
{
    struct Fact {
        const char* words;
        const char* fits; // the area is as wide as this
        const char* lines;
        bool splits = false;
    };
    // Spaces at a break count for neither line. A hyphen allows a break after it, but not when it
    // is the minus of a number, and a no-break space allows none. Only a word wider than the area
    // is split. Chinese may break between characters, which doesn't count as splitting, but "。"
    // and "」" can't start a line and "「" can't end one: "斗" moves down together with its "。"
    // although it would have fitted. The literals with \xA0 are in two pieces because a following
    // b would be read as another hex digit.
    const Fact facts[] = {
        {"one two three", "one two three", "one two three"},
        {"one two three", "one two", "one two|three"},
        {"one two   three", "one two", "one two|three"},
        {"one two three", "three", "one|two|three"},
        {"a\n\nb", "abcdef", "a||b"},
        {"unbelievable", "unbe", "unbe|lieva|ble", true},
        {"so unbelievable", "unbelie", "so|unbelie|vable", true},
        {"half-baked plan", "half-bak", "half-|baked|plan"},
        {"worth -500 gold", "worth -5", "worth|-500|gold"},
        {"a\xC2\xA0"
         "b c",
            "a\xC2\xA0"
            "b",
            "a\xC2\xA0"
            "b|c"},
        {"英雄们战斗。你好", "英雄们战斗", "英雄们战|斗。你好"},
        {"英雄「战斗」你好", "英雄「", "英雄|「战|斗」你|好"},
        {"第12关开始", "第12关", "第12关|开始"},
    };
    for (const Fact& fact : facts) {
        const auto text = Text(fact.words);
        // The width is measured with the same font and size, so the words in `fits` fill the area
        // exactly; a line that is just as wide must still fit.
        text->Set(&Settings::area, {WidthOf(fact.fits), 0});
        EXPECT_EQ(LinesOf(*text), fact.lines) << fact.words;
        EXPECT_EQ(text->HadToSplitWord(), fact.splits) << fact.words;
        text->Set(&Settings::wrap, false);
        // Without wrapping only the line breaks in the text count: "a\n\nb" has three lines, the
        // others one.
        EXPECT_EQ(text->Lines().size(), 1u + std::size_t(std::ranges::count(std::string_view(fact.words), '\n')));
    }
}

TEST(TextLayout, MeasuresAndPlacesWhatIsVisible)
{
    EXPECT_TRUE(Text("")->Lines().empty());
    EXPECT_EQ(Text("")->Bounds(), base::Rect());
    // 28 is twice the default size of 14, and widths grow in step with the size.
    EXPECT_NEAR(Text("Recruit", "ZhavarrBold", 28)->Bounds().width, 2 * WidthOf("Recruit"), 0.01f);
    EXPECT_LT(WidthOf("AVAV"), WidthOf("AA") + WidthOf("VV")) << "slanted letters stand closer together";

    const auto text = Text("two lines\nof text ");
    // The margins are left, top, right, bottom. They leave 190 by 97 of the area, from 4 to 194
    // across and down from -3.
    text->SetSettings({.size = 10, .area = {200, 100}, .margins = {4, 3, 6, 0}});
    const base::Rect topLeft = text->Bounds();
    EXPECT_FLOAT_EQ(topLeft.x, 4);
    // Bottom() is y plus height, which with y pointing up is the upper edge of the text. The text
    // hangs down from the origin.
    EXPECT_FLOAT_EQ(topLeft.Bottom(), -3) << "y points up";
    const float width = topLeft.width, height = topLeft.height;
    const float second = text->Lines()[1].width;
    struct Fact {
        TextAlign align;
        float left, top, secondLeft;
    };
    // Half of the height that is left over, 97 less that of the text, goes above it.
    const float middle = -3 - (97 - height) / 2;
    // Each line is aligned by its own width, so the shorter second line starts elsewhere than the
    // box unless the text stands at the left.
    for (const Fact& fact : std::initializer_list<Fact>{
             {TextAlign::TopCenter, 4 + (190 - width) / 2, -3, 4 + (190 - second) / 2},
             {TextAlign::TopRight, 194 - width, -3, 194 - second},
             {TextAlign::MiddleLeft, 4, middle, 4},
             {TextAlign::MiddleRight, 194 - width, middle, 194 - second},
         }) {
        text->Set(&Settings::align, fact.align);
        EXPECT_NEAR(text->Bounds().x, fact.left, 0.01f) << int(fact.align);
        EXPECT_NEAR(text->Bounds().Bottom(), fact.top, 0.01f) << int(fact.align);
        EXPECT_NEAR(text->Lines()[1].left, fact.secondLeft, 0.01f) << int(fact.align);
    }

    // Spacings are in hundredths of the size: -20 at size 10 takes 2 units from the one gap
    // between the two lines.
    text->Set(&Settings::lineSpacing, -20);
    EXPECT_NEAR(text->Bounds().height, height - 2, 0.01f);
    // 10 at size 10 is one unit. The width grows by 9 and not by 8, so the space within the line
    // and its last letter count too.
    text->Set(&Settings::characterSpacing, 10);
    EXPECT_NEAR(text->Bounds().width, width + 9, 0.01f) << "one unit for each of the nine letters of the longer line";
}

TEST(TextLayout, CutsOrShrinksWhatDoesNotFit)
{
    const auto text = Text("one two three four");
    const float line = text->Bounds().height;
    // Wide enough for "one two" but not for "one two three", and high enough for two lines, while
    // the words need three.
    text->Set(&Settings::area, {WidthOf("one two t"), 2 * line});
    EXPECT_EQ(LinesOf(*text), "one two|three|four");
    EXPECT_TRUE(text->IsOverflowing());
    text->Set(&Settings::overflow, TextOverflow::Ellipsis);
    EXPECT_EQ(LinesOf(*text), "one two|three…");
    // What was cut still counts as overflowing, though the bounds now stay within the area.
    EXPECT_TRUE(text->IsOverflowing());
    EXPECT_LE(text->Bounds().height, 2 * line + 0.1f);
    text->Set(&Settings::wrap, false);
    // The height of 0 sets no limit here, since the one line is still shown. The spare unit keeps
    // rounding from cutting one letter more.
    text->Set(&Settings::area, {WidthOf("one two…") + 1, 0});
    EXPECT_EQ(LinesOf(*text), "one two…");

    // SetSettings replaces all settings, so wrapping and overflow are back at their defaults. The
    // same area took three lines at size 14, so the size found has to be smaller.
    text->SetSettings({.area = {WidthOf("one two t"), 2 * line}, .autoSize = true, .leastSize = 4, .mostSize = 30});
    EXPECT_FALSE(text->IsOverflowing());
    EXPECT_FALSE(text->HadToSplitWord());
    const float size = text->UsedSize();
    EXPECT_GT(size, 8);
    EXPECT_LT(size, 14);
    // Sets the size by hand, half a unit above the one found, in the same area. That it overflows
    // shows that the search didn't stop too early.
    text->SetSettings({.size = size + 0.5f, .area = text->GetSettings().area});
    EXPECT_TRUE(text->IsOverflowing()) << "half a unit more wouldn't have fitted";
}

TEST(TextLayout, MarksDontCountAsCharacters)
{
    const auto text = Text("<color=#FF0000>red</color> 2 < 3 <size=200%>big</size> <nonsense>");
    text->Set(&Settings::rich, true);
    ASSERT_EQ(text->Lines().size(), 1u);
    // Known marks are taken out, while a lone "<" and an unknown mark stay as text. The literal is
    // plain ASCII, so its bytes are its characters, 24 in all.
    EXPECT_EQ(text->Lines()[0].end, int(std::strlen("red 2 < 3 big <nonsense>")));
    // The tallest piece sets the height of the line: "big" at 200% doubles it.
    EXPECT_FLOAT_EQ(text->Bounds().height, 2 * Text("x")->Bounds().height);
    text->SetText("<size=80%>small</size>");
    EXPECT_NEAR(text->Bounds().width, 0.8f * WidthOf("small"), 0.01f);
    text->Set(&Settings::rich, false);
    // Without `rich` the marks are text like any other: 10 + 5 + 7 characters.
    EXPECT_EQ(text->Lines()[0].end, 22);

    text->Set(&Settings::rich, true);
    text->SetText("a<color=#FF8000>b</color><b>c</b>");
    // Glyphs are only there after Prepare; Lines and Bounds work without it.
    text->Prepare();
    ASSERT_EQ(text->Glyphs().size(), 3u);
    // A glyph has a colour of its own only where a mark gives one.
    EXPECT_FALSE(text->Glyphs()[0].color);
    EXPECT_EQ(text->Glyphs()[1].color, base::Color::FromHex(0xFF8000));
    EXPECT_GT(text->Glyphs()[2].weight, 0);
}

TEST(Fonts, BorrowLettersThatTheyLack)
{
    // Folders and the ending " SDF" don't matter: the path and the bare name lead to the same
    // face.
    FontFace* title = Fonts::Instance().Get("Fonts\\English\\ZhavarrBold SDF");
    ASSERT_TRUE(title);
    EXPECT_EQ(title, Fonts::Instance().Get("ZhavarrBold"));
    EXPECT_TRUE(title->HasCharacter(U'ß'));
    EXPECT_FALSE(title->HasCharacter(U'Ж')) << "names with it are shown with a ? where only sure letters may appear";
    // HasCharacter speaks for the face alone, while Find also looks in other fonts. Glyph 0 is the
    // one a font shows for what it lacks, so any other index means that a real letter was found.
    for (const char32_t c : std::u32string_view(U"Жд★龙"))
        EXPECT_NE(title->Find(c).letter->index, 0u) << std::uint32_t(c);
    EXPECT_FALSE(Fonts::Instance().Get("NotoSansBold")->HasCharacter(U'\U0001F600'));
    EXPECT_EQ(title->Find(U'\u200D').letter->advance, 0) << "steers letters, isn't one";
}

TEST(Fonts, FillPageAfterPage)
{
    const auto text = Text("", "NotoSans");
    std::string words;
    // 600 different Chinese characters, more than one page of the atlas can take.
    for (char32_t c = 0x4E00; c < 0x4E00 + 600; ++c)
        base::AppendCharacter(words, c);
    text->SetText(words);
    text->Bounds();
    // The atlas is one for the whole program, so this also needs it to be empty when the test
    // begins.
    EXPECT_TRUE(GlyphAtlas::Instance().Pages().empty()) << "measuring draws nothing";
    text->Prepare();
    EXPECT_EQ(text->Glyphs().size(), 600u);
    ASSERT_EQ(GlyphAtlas::Instance().Pages().size(), 2u);
    EXPECT_EQ(text->Pages().size(), 2u);
    // Texture coordinates refer to a glyph's own page, so they stay within 0 and 1 on the second
    // page too.
    for (const Glyph& glyph : text->Glyphs()) {
        EXPECT_GE(glyph.uv.x, 0);
        EXPECT_LE(glyph.uv.Right(), 1);
        EXPECT_LE(glyph.uv.Bottom(), 1);
    }
}

// The rectangle in which something was drawn, in units of the scene: y up from the bottom.
base::Rect InkOf(const Picture& picture, int least = 128)
{
    // Starts inside out so that the first pixel found sets all four edges. If nothing is drawn the
    // size comes out negative: -120 for a picture 120 wide.
    int left = picture.width, right = -1, bottom = picture.height, top = -1;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.At(x, y).a >= least) {
                left = std::min(left, x);
                right = std::max(right, x);
                bottom = std::min(bottom, y);
                top = std::max(top, y);
            }
    // Both edges are pixels that belong to the ink, hence the 1: columns 3 to 5 are 3 wide.
    return {float(left), float(bottom), float(right - left + 1), float(top - bottom + 1)};
}

TEST(TextOnScreen, IsWhereItsLayoutSays)
{
    // DrawScene needs the window, so it is opened before anything else.
    OpenOffscreenWindow();
    const auto object = base::New<SceneObject>("text");
    const auto text = Text("Horn", "Verdana", 40);
    object->SetText(text);
    object->SetLocalPosition({20, 90});
    const Picture plain = DrawScene(120, 100);
    KeepPicture(plain, "text_plain");
    const base::Rect ink = InkOf(plain), box = text->Bounds();
    // 5 units leave room for the blank space that letters have at their sides.
    EXPECT_NEAR(ink.x, 20 + box.x, 5);
    EXPECT_NEAR(ink.Right(), 20 + box.Right(), 5);
    // "Horn" has nothing below its baseline, so its ink stays strictly within the box above and
    // below.
    EXPECT_GT(ink.y, 90 + box.y);
    EXPECT_LT(ink.Bottom(), 90 + box.Bottom());
    EXPECT_GT(ink.height, 40 * 0.6f);

    TextLook look;
    look.dilation = look.outlineWidth = 0.25f;
    look.outline = {0, 0, 1, 1};
    text->SetLook(look);
    const Picture outlined = DrawScene(120, 100);
    KeepPicture(outlined, "text_outlined");
    const base::Rect wide = InkOf(outlined);
    // A look of 0.25 moves the edge by an eighth of the size, 5 units at size 40, on every side.
    constexpr float edge = 40 / 8.0f;
    EXPECT_NEAR(wide.x, ink.x - edge, 1);
    EXPECT_NEAR(wide.y, ink.y - edge, 1);
    EXPECT_NEAR(wide.Right(), ink.Right() + edge, 1);
    EXPECT_NEAR(wide.Bottom(), ink.Bottom() + edge, 1);

    look.dilation = look.outlineWidth = 0.45f; // reaches well into the neighbours
    text->SetLook(look);
    const Picture wider = DrawScene(120, 100);
    KeepPicture(wider, "text_wide_outline");
    int lost = 0;
    for (std::size_t i = 0; i < plain.pixels.size(); ++i)
        lost += plain.pixels[i].a == 255 && wider.pixels[i].r < 250;
    EXPECT_EQ(lost, 0) << "no letter's edge covers another letter";
}

}
}
