/*
 * Tests text from its markup to its pixels. HighlightedText splits a marked string into plain text
 * and coloured ranges, and Drawable lays text out, fits it to boxes or lines and draws it. Layout
 * is checked by asking the node for its font, width or line count, and colour and position by
 * drawing the scene and scanning the picture.
 */
#include "engine/display/text/highlighted_text.h"
#include "engine/display/text/tmp_text.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;

TEST(HighlightedText, FindsMarkedParts)
{
    const base::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    // Braces are dropped from the plain text, and six hex digits after the closing one set that
    // mark's colour and go too. Other marks take the given colours in turn: with blue alone,
    // "a{b}c{d}" gives blue to b and no colour to d. An unclosed brace stays as text, while an
    // empty pair still makes a range.
    const struct {
        std::string_view marked, plain;
        std::vector<std::optional<base::Color>> colors;
    } cases[] = {
        {"{Gold}#FF0000 found", "Gold found", {red}},
        {"a{b}c{d}", "abcd", {blue, std::nullopt}},
        {"a{bc}#12345x", "abc#12345x", {blue}}, // five digits are no colour
        {"a{bc", "a{bc", {}},
        {"{}<b>", "<b>", {blue}},
    };
    for (const auto& c : cases) {
        const HighlightedText text(c.marked, std::span(&blue, 1));
        EXPECT_EQ(text.plain, c.plain);
        // Stops here on a mismatch, since the loop indexes both lists by the same count.
        ASSERT_EQ(text.ranges.size(), c.colors.size()) << c.marked;
        for (std::size_t i = 0; i < c.colors.size(); ++i)
            EXPECT_EQ(text.ranges[i].color, c.colors[i]) << c.marked;
    }
}

class DisplayText : public DisplayScene
{
};

TEST_F(DisplayText, ShowsWhatPlayersTypedToTheLetter)
{
    for (const std::string typed : {"Ada{b}", "a}b{c", "#ff0000", "<b>x</b>", "{Eve}#00ff00"}) {
        const std::string plain = Drawable::WithoutMarkup(typed);
        // The typed text stands once after a mark and once inside one. If its own braces still
        // counted, there would be more or other ranges than the red x and the blue copy.
        const HighlightedText marked("{x}" + plain + "{" + plain + "}#0000ff", std::array{red});
        ASSERT_EQ(marked.ranges.size(), 2u) << typed;
        EXPECT_EQ(marked.ranges[0].color, red) << typed;
        EXPECT_EQ(marked.ranges[1].color, blue) << typed;

        std::vector<float> widths;
        // A working <b> tag takes no room when rich text is on, so equal widths show that the
        // typed tag comes out as letters in both modes.
        for (const bool rich : {false, true}) {
            const auto node = New<Drawable>();
            node->tmpText().SetRichTextEnabled(rich);
            node->SetText(plain, "Verdana14");
            widths.push_back(node->TextWidth());
        }
        EXPECT_EQ(widths[0], widths[1]) << typed;
    }
}

TEST_F(DisplayText, DrawsInTheNodesColours)
{
    const auto node = New<Drawable>();
    root->addChild(node);
    node->SetText("{HHHH}#00FF00", "Zhavarr36");
    // Takes the highest value of each channel over the whole picture. Blended edges are darker
    // than the inside of a letter, so they don't matter, and a 0 means that no pixel has any of
    // that channel.
    const auto strongest = [&] {
        const platform::Picture picture = Draw();
        base::Color32 most{0, 0, 0, 255};
        for (const base::Color32& p : picture.pixels)
            most = {std::max(most.r, p.r), std::max(most.g, p.g), std::max(most.b, p.b), 255};
        return most;
    };
    EXPECT_EQ(strongest(), (base::Color32{0, 255, 0, 255}));
    node->SetText("HHHH", "Zhavarr36");
    node->SetTint(base::Color{1, 0, 0, 1});
    EXPECT_EQ(strongest(), (base::Color32{255, 0, 0, 255}));
    // Nothing but the black background is left.
    node->SetAlpha(0);
    EXPECT_EQ(strongest(), (base::Color32{0, 0, 0, 255}));
}

TEST_F(DisplayText, FitsItsBox)
{
    const auto node = New<Drawable>();
    // Listed from large to small, as the first font that fits is taken.
    const std::string fonts[]{"Verdana20", "Verdana14", "Verdana9"};
    const std::string words = "Seven lamps burn along the road until the morning comes";
    node->SetText(words, 2000, 100, {"Verdana20", "Verdana14"});
    EXPECT_EQ(node->Font(), "Verdana20");
    EXPECT_EQ(node->NumTextLines(), 1);
    // Too small a box for size 20, so the next font is used, at full scale.
    node->SetText(words, 200, 60, fonts);
    EXPECT_EQ(node->Font(), "Verdana14");
    EXPECT_LE(node->TextHeight(), 60);
    EXPECT_EQ(node->Scale(), 1);
    // The height is read before the new text is set, so the box is 2 lower than the text needs at
    // normal spacing.
    node->SetText(words, 200, node->TextHeight() - 2, {"Verdana14"}); // fits with its lines closer together
    EXPECT_EQ(node->LineSpacing(), 1) << "of the next text";

    node->SetText(words, 60, 30, fonts); // nothing fits: smaller as a whole
    EXPECT_LT(node->Scale(), 1);
    // One more than the box height, to allow for rounding.
    EXPECT_LE(node->TextHeight(), 31);

    // With words chopped, a text too long for the smallest font loses its end and gets dots.
    node->tmpText().ChopWords = true;
    node->SetText(words, 60, 30, fonts);
    EXPECT_TRUE(node->Text().ends_with("..."));

    const auto plain = New<Drawable>();
    plain->SetText("Verdana", "Verdana"); // 12 unless it says otherwise
    const float twelve = plain->TextWidth();
    plain->SetText("Verdana", "Verdana24");
    EXPECT_NEAR(plain->TextWidth(), 2 * twelve, 1);
}

TEST_F(DisplayText, MarksWords)
{
    const auto node = New<Drawable>();
    root->addChild(node);
    // Names the full-strength colours in the picture by their channels, so white is "rgb". Dimmer
    // edge pixels are skipped. The set sorts the names and drops repeats, and a space follows each
    // one.
    const auto colors = [&] {
        const platform::Picture picture = Draw();
        std::set<std::string> found;
        for (const base::Color32& p : picture.pixels)
            if (std::max({p.r, p.g, p.b}) == 255)
                found.insert(std::string(p.r == 255 ? "r" : "") + (p.g == 255 ? "g" : "") + (p.b == 255 ? "b" : ""));
        std::string all;
        for (const std::string& color : found)
            all += color + " ";
        return all;
    };
    node->SetTextWithHighlightFormating("H{H}{H}", red, "Zhavarr36");
    EXPECT_EQ(colors(), "r rgb ");
    // The first mark takes green and the second blue; the H outside them stays white.
    node->SetTextWithHighlightFormating("H{H}{H}", std::array{green, blue}, "Zhavarr36");
    EXPECT_EQ(colors(), "b g rgb ");
    node->SetText(Drawable::WithColor(red, "HH"), "Zhavarr36");
    EXPECT_EQ(colors(), "r ");
    for (const bool rich : {false, true}) {
        // A tag printed as letters would add white to the result in either mode.
        node->tmpText().SetRichTextEnabled(rich);
        node->SetText("<color=#00FF00>H</color>{H}#FF0000", "Zhavarr36");
        EXPECT_EQ(colors(), "g r ") << "marks and tags in a text, rich: " << rich;
    }
    // Tinting red with green would give black, so the "r" below shows that the mark kept its own
    // colour.
    node->SetTint(green);
    node->SetTextWithHighlightFormating("H{H}", red, "Zhavarr36");
    EXPECT_EQ(colors(), "g r ") << "a mark isn't tinted like its text";
    EXPECT_EQ(Drawable::WithColor("", "x"), "x");
}

TEST_F(DisplayText, FitsLines)
{
    const auto node = New<Drawable>();
    const std::string fonts[]{"Verdana20", "Verdana14", "Verdana9"};
    // The width is set first so that the text wraps, at size 20 onto more than two lines.
    node->SetTextAreaWidth(120);
    node->SetText("Seven lamps burn along the road", "Verdana20");
    EXPECT_GT(node->NumTextLines(), 2);
    // Size 14 is the first in the list to need no more than two lines, so 9 is not reached.
    node->FitTextOnLines(2, fonts);
    EXPECT_EQ(node->Font(), "Verdana14");
    EXPECT_EQ(node->NumTextLines(), 2);
    EXPECT_FLOAT_EQ(node->TextLineHeight(), node->TextHeight() / 2);
    // Gets down to one line by widening the area past 120, with the font left at 14.
    node->IncreaseTextAreaWidthToFitTextOnLines(1, 10);
    EXPECT_EQ(node->NumTextLines(), 1);
    EXPECT_GT(node->TextAreaWidth(), 120);
    node->RecenterText();
    EXPECT_EQ(node->Alignment(), "center");
    EXPECT_EQ(node->Font(), "Verdana14");
}

TEST_F(DisplayText, IsCutAndMovedInItsArea)
{
    const auto node = New<Drawable>();
    root->addChild(node);
    node->SetText("HHHHHH", "Zhavarr36");
    // Ink is a pixel with red above 128, which leaves out faint edges and relies on the text being
    // white. With no ink the result is (width, -1).
    const auto columns = [&] { // the first and the last that have ink
        const platform::Picture picture = Draw();
        int first = width, last = -1;
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y)
                if (picture.At(x, y).r > 128) {
                    first = std::min(first, x);
                    last = x;
                }
        return std::pair(first, last);
    };
    const auto whole = columns();
    EXPECT_LT(whole.first, 6);
    // The text is wider than the screen and runs to its last column, 99.
    EXPECT_EQ(whole.second, width - 1);
    // From x 20 and 30 wide, the clip leaves columns 20 to 49, so the tens digits are 2 and 4.
    node->tmpText().SetClipRect({20, 0, 30, 60});
    EXPECT_EQ(columns().first / 10, 2);
    EXPECT_EQ(columns().second / 10, 4);
    // The clip has to go before the offset is tested, or it would hide part of the moved text.
    node->tmpText().RemoveClipRect();
    node->tmpText().SetOffset({30, 0});
    // The right end is still cut off by the screen, so the left end alone tells how far the text
    // moved.
    EXPECT_NEAR(columns().first, whole.first + 30, 1);
    node->tmpText().SetOffset({});
    // Without wrapping, the text stays on one line, too wide for an area of 40.
    node->tmpText().SetWrapText(false);
    node->SetTextAreaWidth(40);
    node->SetTextAreaHeight(20);
    EXPECT_TRUE(node->IsTextOverflowing());
    node->tmpText().SetAutoSizing(4, 36);
    EXPECT_FALSE(node->IsTextOverflowing());
    EXPECT_LE(node->TextWidth(), 40.5f);
    // The lower bound shows that the text shrank no further than it had to.
    EXPECT_GT(node->TextWidth(), 30);
}

}
