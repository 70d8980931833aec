/*
 * Lays out and draws text with a made-up font of plain white blocks, so that places and widths can
 * be worked out by hand. The fixture registers the font as a GraphicDef named "Blocks". Some tests
 * ask a BitmapFont for its layout directly, others go through BitmapText and look at the pixels of
 * the drawn scene. The later tests are about the font's life: that it stays loaded, arrives after
 * the text that uses it, and gains letters from further graphics of the same name.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/text/bitmap_font.h"
#include "engine/display/text/bitmap_text.h"
#include "tests/engine/display_scene.h"

#include <gmock/gmock.h>

namespace engine
{

using namespace base::literals;
using base::New;

// A font of full white letters: space 4 wide, 'i' 2, 'a' to 'f' and the hyphen 10 wide and high. 'f' is on a second
// texture.
class BitmapTexts : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        GraphicFactory& factory = GraphicFactory::Instance();
        // Puts a white picture into the texture cache and returns its ID. White takes on the tint
        // unchanged, so a drawn pixel shows the text's colour.
        const auto page = [&](const char* name) {
            platform::Picture white{10, 10, std::vector<base::Color32>(100, {255, 255, 255, 255})};
            return factory.GetTextureManager().AddTextureToCache(
                New<platform::Texture2D>(std::move(white)), name, 1, true);
        };
        const std::int32_t first = page("first"), second = page("second");
        font = New<GraphicDef>();
        font->SetName("Blocks");
        font->Sequences.push_back(New<SpriteSequenceDef>());
        base::Json characters = base::Json::List(), advances = base::Json::List();
        for (const char letter : std::string(" abcdef-/i")) {
            // Frame, code point and advance of a letter belong together by their index, so the
            // three lists have to grow in step.
            font->Sequences[0]->AddFrame(letter == 'f' ? second : first, {}, {0, 1, 1, 1}, {0, 0, 10, 10}, 1);
            characters.Append(base::Json(std::int32_t(letter)));
            advances.Append(base::Json(letter == ' ' ? 4 : letter == 'i' ? 2 : 10));
        }
        font->AdditionalData = base::Json::Dictionary();
        font->AdditionalData.Set("codepoints"_sym, characters);
        font->AdditionalData.Set("advances"_sym, advances);
        font->AdditionalData.Set("line_height"_sym, base::Json(12));
        font->SetLoaded();
        factory.AddGraphicDef(font);
    }

    // Each line as "x:letters".
    std::string Lines(std::string_view text, float width, std::string_view align = "left")
    {
        // Spaces leave no letter in the layout, which is why "ab cd" comes out as "abcd".
        const BitmapFont::Layout layout = New<BitmapFont>(*font)->ComputeSprites(text, width, align);
        std::string lines;
        // No line lies at 1, so the first letter also starts a group with its x.
        float y = 1;
        for (const BitmapFont::Letter& letter : layout.letters) {
            if (letter.y != y)
                lines += base::Concat(lines.empty() ? "" : " ", letter.x, ":");
            y = letter.y;
            // The letter is looked up in the text by its index, so a hyphen put in by the layout
            // shows up as the letter whose place it took.
            lines += text[letter.at];
        }
        // "!" says that a word had to be split. The number counts empty lines too, which have no
        // group of their own.
        return base::Concat(lines, layout.splitWord ? "!" : "", " ", layout.lines);
    }

    base::Ref<GraphicDef> font;
};

TEST_F(BitmapTexts, BreakTheirLines)
{
    // A line has to be narrower than the width: "ab cd" takes 10 + 10 + 4 + 10 + 10 = 44, so it
    // stays whole at 50 and breaks at 44. Centred in 51 it begins at 3, half of the remaining 7
    // without the fraction. Leading spaces count for the alignment: "  ab" takes 28, and 50 - 28 =
    // 22. A space at the end doesn't cause a break, though "ab " would take 24 of 21.
    const struct {
        const char* text;
        float width;
        const char* align;
        const char* lines;
    } cases[] = {{"", 50, "left", " 1"}, {"ab cd", 50, "left", "0:abcd 1"}, {"ab cd", 44, "left", "0:ab 0:cd 2"},
        {"ab  cd", 49, "left", "0:abcd 1"}, {"a\r\nb\rc\n\nd", 50, "left", "0:a 0:b 0:c 0:d 5"},
        {"ab-cd ef", 51, "left", "0:ab-cd 0:ef 2"}, {"ab-cd", 45, "left", "0:ab- 0:cd 2"},
        {"ab cd", 51, "center", "3:abcd 1"}, {"ab", 51, "right", "31:ab 1"}, {"  ab", 50, "right", "22:ab 1"},
        // The hyphen stands at the place of the letter that it displaced, which begins the next line.
        {"abcdef", 35, "left", "0:abc 0:cde 0:ef! 3"}, {"abcdef", 5, "left", "0:a 0:b 0:c 0:d 0:e 0:f! 6"},
        {"aaiaa", 23, "left", "0:aa 0:aia 0:aa! 3"}, // with a hyphen in place of the 'i' it would be too wide
        {"ab cdefab", 35, "left", "0:ab 0:cde 0:efa 0:ab! 4"}, {"ab ", 21, "left", "0:ab 1"}};
    for (const auto& [text, width, align, lines] : cases)
        EXPECT_EQ(Lines(text, width, align), lines) << text;
}

TEST_F(BitmapTexts, AreDrawnInTheirColours)
{
    const auto text = New<BitmapText>();
    text->SetPosition({10, 10});
    text->SetTint(green);
    text->SetText("{ab}#FF0000 fz", "Blocks"); // the font has no z, which leaves a space's picture
    root->addChild(text);
    const platform::Picture screen = Draw();
    // With the text at x 10, 'a' covers 10 to 20, 'b' 20 to 30, the space 30 to 34, and 'f' begins
    // at 34. The braces and the colour code take no room.
    EXPECT_EQ(At(screen, 12, 12), "FF0000");
    EXPECT_EQ(At(screen, 28, 18), "FF0000");
    EXPECT_EQ(At(screen, 32, 12), "000000");
    EXPECT_EQ(At(screen, 36, 12), "00FF00");
    EXPECT_EQ(text->NumTextLines(), 1);
    // "ab f" takes 34, and the picture in place of the z is 10 wide.
    EXPECT_EQ(text->TextWidth(), 44);
    EXPECT_EQ(text->TextHeight(), 12);
    EXPECT_EQ(text->Text(), "{ab}#FF0000 fz");
    // The same text in the same font returns false; the next call, with true as its last argument,
    // returns true.
    EXPECT_FALSE(text->SetText("{ab}#FF0000 fz", "Blocks"));
    EXPECT_TRUE(text->SetText("{ab}#FF0000 fz", "Blocks", "left", 1, true));
    // The range counts the letters without the markup and leaves out its end: 1 to 4 are 'b', the
    // space and 'f', so 'a' stays red and the z green.
    text->ChangeTextRangeColor(1, 4, blue); // over both textures
    const platform::Picture coloured = Draw();
    EXPECT_EQ(At(coloured, 12, 12), "FF0000");
    EXPECT_EQ(At(coloured, 28, 18), "0000FF");
    EXPECT_EQ(At(coloured, 36, 12), "0000FF");
    EXPECT_EQ(At(coloured, 46, 12), "00FF00");

    // A shadow.
    const auto copy = New<Drawable>();
    // The copy takes over the letters but not their colours, so it is white where the text is red.
    copy->Sprite().CopyForText(text->Sprite());
    copy->SetPosition({10, 50});
    root->addChild(copy);
    EXPECT_EQ(At(Draw(), 12, 52), "FFFFFF");
    text->SetText("", "Blocks");
    EXPECT_EQ(text->TextHeight(), 0);
    EXPECT_EQ(At(Draw(), 12, 12), "000000");
    // Copying from an empty text has to remove the letters that were copied before.
    copy->Sprite().CopyForText(text->Sprite());
    EXPECT_EQ(At(Draw(), 12, 52), "000000");

    const std::vector<std::string> fonts{"Blocks"};
    // The 44 of "ab cd" don't go into 30, so it breaks, and the wider line measures 20. A wider
    // area afterwards lays the same text out again in one line.
    text->SetText("ab cd", 30, 30, fonts);
    EXPECT_EQ(text->NumTextLines(), 2);
    EXPECT_EQ(text->TextWidth(), 20);
    text->SetTextAreaWidth(100);
    EXPECT_EQ(text->NumTextLines(), 1);
    EXPECT_EQ(At(Draw(), 12, 12), "00FF00");
}

TEST_F(BitmapTexts, KeepTheirFontLoaded)
{
    const auto node = New<Drawable>("Blocks"); // somebody shows a letter as a picture
    GraphicFactory& factory = GraphicFactory::Instance();
    factory.GetFont("Blocks");
    // Now no drawable shows the graphic any more. That it was asked for as a font has to be enough
    // to keep it loaded.
    node->ClearSprite();
    factory.UpdateUnreferencedGraphics(200);
    EXPECT_TRUE(font->IsLoaded());

    const auto picture = New<GraphicDef>();
    picture->SetName("Picture");
    // The pictures are the same, but without code points and advances in AdditionalData they make
    // no font: the layout is empty and one warning is logged.
    picture->Sequences = font->Sequences;
    picture->SetLoaded();
    factory.AddGraphicDef(picture);
    EXPECT_TRUE(factory.GetFont("Picture").ComputeSprites("ab", 50).letters.empty()); // isn't a font
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST(BitmapText, HasAKeyForItsLook)
{
    const auto key = [](std::string_view text, std::string_view font = "F", float width = 800) {
        return BitmapText::GetTextKey(text, font, "left", 1, width, 300.5f);
    };
    // The texts differ only near their end, so a key made from the beginning alone would mix them
    // up.
    const std::string start = "The same first twenty letters and ", text = start + "one end";
    EXPECT_EQ(key(text), key(text));
    for (const std::string& other : {key(start + "two end"), key(text, "G"), key(text, "F", 801)})
        EXPECT_NE(other, key(text));
}

TEST_F(BitmapTexts, WaitForTheirFont)
{
    const auto later = New<GraphicDef>();
    later->SetName("Later");
    later->AssetID = 7; // so it comes with another file
    GraphicFactory::Instance().AddGraphicDef(later);
    const auto text = New<BitmapText>();
    text->SetText("ab", "Later");
    // Without a loaded font there is nothing to lay out. SetLoaded below makes the text catch up
    // without another SetText.
    EXPECT_EQ(text->NumTextLines(), 0);
    later->Sequences = font->Sequences;
    later->AdditionalData = font->AdditionalData;
    later->SetLoaded();
    EXPECT_EQ(text->NumTextLines(), 1);
    EXPECT_EQ(text->TextWidth(), 20);
}

TEST_F(BitmapTexts, GetMoreLettersFromOtherFiles)
{
    font->Sequences[0]->TextureScale = 0.5f;
    const auto add = [&](std::string_view letters, float scale) {
        const auto more = New<GraphicDef>();
        more->SetName("Blocks");
        more->Sequences.push_back(New<SpriteSequenceDef>());
        base::Json characters = base::Json::List(), advances = base::Json::List();
        for (const char letter : letters) {
            more->Sequences[0]->AddFrame(font->Sequences[0]->TextureIDs[0], {}, {0, 1, 1, 1}, {0, 0, 10, 10}, scale);
            characters.Append(base::Json(std::int32_t(letter)));
            advances.Append(base::Json(7));
        }
        more->AdditionalData = base::Json::Dictionary();
        more->AdditionalData.Set("codepoints"_sym, characters);
        more->AdditionalData.Set("advances"_sym, advances);
        more->AdditionalData.Set("line_height"_sym, base::Json(12));
        more->SetLoaded();
        GraphicFactory::Instance().AddGraphicDef(more);
    };
    // Taken before the letters are added: the font that is already in use has to know them, not
    // just one made later.
    const BitmapFont& used = GraphicFactory::Instance().GetFont("Blocks");
    add("xyz", 0.5f);
    // Three letters with the advance 7 that add() gives each.
    EXPECT_EQ(used.GetStringWidth(U"xyz"), 21);
    // Its scale of 1 differs from the font's 0.5, so the letters are refused with a warning and
    // 'u' is as wide as a space.
    add("uvw", 1); // doesn't fit
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    EXPECT_EQ(used.GetStringWidth(U"u"), 4); // as a space
    // The letters went into the GraphicDef too, so a font newly made from it has them: 10 + 7 + 2.
    EXPECT_EQ(New<BitmapFont>(*font)->GetStringWidth(U"axi"), 19);
}

}
