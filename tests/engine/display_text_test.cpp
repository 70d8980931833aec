#include "engine/display/text/highlighted_text.h"
#include "engine/display/text/tmp_text.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;

TEST(HighlightedText, FindsMarkedParts)
{
    const base::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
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
        ASSERT_EQ(text.ranges.size(), c.colors.size()) << c.marked;
        for (std::size_t i = 0; i < c.colors.size(); ++i)
            EXPECT_EQ(text.ranges[i].color, c.colors[i]) << c.marked;
    }
}

class DisplayText : public DisplayScene
{
};

TEST_F(DisplayText, DrawsInTheNodesColours)
{
    const auto node = New<Drawable>();
    root->addChild(node);
    node->SetText("{HHHH}#00FF00", "Zhavarr36");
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
    node->SetAlpha(0);
    EXPECT_EQ(strongest(), (base::Color32{0, 0, 0, 255}));
}

TEST_F(DisplayText, FitsItsBox)
{
    const auto node = New<Drawable>();
    const std::string fonts[]{"Verdana20", "Verdana14", "Verdana9"};
    const std::string words = "Seven lamps burn along the road until the morning comes";
    node->SetText(words, 2000, 100, fonts);
    EXPECT_EQ(node->Font(), "Verdana20");
    EXPECT_EQ(node->NumTextLines(), 1);
    node->SetText(words, 200, 60, fonts);
    EXPECT_EQ(node->Font(), "Verdana14");
    EXPECT_LE(node->TextHeight(), 60);
    EXPECT_EQ(node->Scale(), 1);

    node->SetText(words, 60, 30, fonts); // nothing fits: smaller as a whole
    EXPECT_LT(node->Scale(), 1);
    EXPECT_LE(node->TextHeight(), 31);

    node->tmpText().ChopWords = true;
    node->SetText(words, 60, 30, fonts);
    EXPECT_TRUE(node->Text().ends_with("..."));

    const auto plain = New<Drawable>();
    plain->SetText("Verdana", "Verdana"); // 12 unless it says otherwise
    const float twelve = plain->TextWidth();
    plain->SetText("Verdana", "Verdana24");
    EXPECT_NEAR(plain->TextWidth(), 2 * twelve, 1);
}

}
