// How letters are drawn from their distance fields: outlines, shadows, clipping, sharing draw calls with sprites.
#include "platform/graphics/field_texture.h"
#include "platform/graphics/glyph_mesh.h"
#include "tests/platform/test_scene.h"

namespace platform
{
namespace
{

// One letter, a disc of radius 16 in the middle of 64 x 64 pixels.
class Letters : public testing::Test, public TestScene
{
protected:
    void SetUp() override
    {
        OpenOffscreenWindow();
        constexpr float spread = 8;
        page = base::New<FieldTexture>(64, 64, spread);
        std::vector<std::uint8_t> field;
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x) {
                // The distance to the edge in pixels, positive inside. The middle lies at 31.5,
                // between the pixels 31 and 32.
                const float inside = 16 - std::hypot(float(x) - 31.5f, float(y) - 31.5f);
                // The edge is stored as 128, and the spread of 8 pixels reaches 0 on the outside.
                // Well inside the value would be 256 or more, hence the clamp: 2.5 pixels inside
                // gives 168.
                field.push_back(std::uint8_t(std::clamp(128 + inside / spread * 128, 0.0f, 255.0f)));
            }
        page->Write({0, 0, 64, 64}, field);
        text = base::New<GlyphMesh>();
        text->SetPages({page});
        text->SetGlyphs({{{0, 0, 64, 64}, {0, 0, 1, 1}}});
        text->SetColor({1, 1, 0, 1});
        objects.push_back(base::New<SceneObject>("text"));
        objects[0]->SetText(text);
        objects[0]->SetSortKey(2000);
    }

    // The colour `right` pixels to the right of the letter's middle.
    base::Color32 At(int right, int up = 0)
    {
        // Draws anew at each call, so a change of the text between two calls is seen.
        const Picture picture = DrawScene(64, 64);
        KeepPicture(picture, "letter_" + std::string(testing::UnitTest::GetInstance()->current_test_info()->name()));
        // Pixel 32 is the first one right of the middle, so At(13) looks 13.5 pixels away from it.
        return picture.At(32 + right, 32 + up);
    }

    base::Ref<FieldTexture> page;
    base::Ref<GlyphMesh> text;
};

TEST_F(Letters, EndAtTheirEdgeAndGrowBolder)
{
    EXPECT_TRUE(Near(At(0), {255, 255, 0, 255}));
    EXPECT_TRUE(Near(At(13), {255, 255, 0, 255}));
    EXPECT_EQ(At(18).a, 0);
    TextLook look;
    // Half of 8 moves the edge out by 4 pixels, from 16 to 20: the pixel at 17.5 is now covered,
    // the one at 22.5 is not.
    look.dilation = 0.5f; // half the spread
    text->SetLook(look);
    EXPECT_TRUE(Near(At(17), {255, 255, 0, 255}));
    EXPECT_EQ(At(22).a, 0);
}

TEST_F(Letters, HaveAnOutlineAndFadeWithIt)
{
    TextLook look;
    // The dilation moves the edge out by 2 pixels and so makes room for the outline, which would
    // otherwise eat into the letter.
    look.dilation = look.outlineWidth = 0.25f;
    look.outline = {0, 0, 1, 1};
    text->SetLook(look);
    // The alpha of the letter's colour applies to the outline as well: its own is 1, yet it is
    // drawn with 128.
    text->SetColor({1, 1, 0, 0.5f});
    EXPECT_TRUE(Near(At(13), {255, 255, 0, 128}));
    EXPECT_TRUE(Near(At(17), {0, 0, 255, 128})) << "outside of the letter, which keeps its weight";
    EXPECT_EQ(At(22).a, 0);
}

TEST_F(Letters, CastAShadowBelowThemselves)
{
    TextLook look;
    look.underlay = {1, 0, 0, 1};
    // Counted in spreads with y up, so the shadow lies 4 pixels to the right and 4 down. The point
    // checked at (13, -13) is about 18 pixels from the letter's middle, but less than 13 from the
    // shadow's.
    look.underlayOffset = {0.5f, -0.5f};
    text->SetLook(look);
    EXPECT_TRUE(Near(At(0), {255, 255, 0, 255}));
    EXPECT_TRUE(Near(At(13, -13), {255, 0, 0, 255})) << "to the right and down";
    EXPECT_EQ(At(-14, 14).a, 0);
}

TEST_F(Letters, AreClippedAndMoved)
{
    // Leaves the columns 24 to 43, which are -8 to 11 as seen from the middle.
    text->SetClip({{24, 0, 20, 64}, {}, true});
    EXPECT_EQ(At(-9).a, 0);
    EXPECT_EQ(At(-8).a, 255);
    EXPECT_EQ(At(11).a, 255);
    EXPECT_EQ(At(12).a, 0);
    // Now the edge fades over 8 pixels. Column 28 has its centre 4.5 from the left border, and 4.5
    // / 8 of 255 is 143.
    text->SetClip({{24, 0, 20, 64}, {8, 0}, true});
    EXPECT_TRUE(Near(At(-4), {255, 255, 0, 143}, 3)) << "4.5 of 8 pixels from the border";
    EXPECT_EQ(At(2).a, 255);
    // The disc now ends at 32, left of the column 34 that is checked. The clip would still let
    // that column through.
    text->SetOffset({-16, 0});
    EXPECT_EQ(At(2).a, 0) << "the letter has moved out to the left, the clip stayed";
}

TEST_F(Letters, ShareTheDrawCallOfSprites)
{
    // The disc's right edge: what covers many pixels shares no call in software rendering.
    const Glyph edge{{40, 28, 16, 8}, {40 / 64.0f, 28 / 64.0f, 16 / 64.0f, 8 / 64.0f}};
    text->SetGlyphs({edge});
    const auto red = OneColor({255, 0, 0, 255});
    // Sprites and letters are added by turns, with different textures and looks, so sharing a call
    // cannot come from neighbours being alike.
    Add({0, 0, 8, 8}, base::Color::White, red);
    objects.push_back(base::New<SceneObject>("text"));
    const auto second = base::New<GlyphMesh>();
    second->SetPages({page});
    second->SetGlyphs({edge});
    TextLook look;
    look.outlineWidth = look.dilation = 0.25f;
    second->SetLook(look);
    objects.back()->SetText(second);
    objects.back()->SetLocalPosition({64, 0});
    Add({64, 0, 8, 8}, base::Color::White);
    // Taking the counts starts them anew, so that below only this one picture is counted.
    Renderer::TakeCounts();
    const Picture picture = DrawScene(128, 64);
    EXPECT_EQ(Renderer::TakeCounts().drawCalls, 1);
    EXPECT_TRUE(Near(picture.At(4, 4), {255, 0, 0, 255}));
    EXPECT_TRUE(Near(picture.At(68, 4), {255, 255, 255, 255}));
    EXPECT_TRUE(Near(picture.At(32 + 12, 32), {255, 255, 0, 255}));
    EXPECT_TRUE(Near(picture.At(32 + 18, 32), {0, 0, 0, 0}));
    EXPECT_TRUE(Near(picture.At(96 + 12, 32), {255, 255, 255, 255}));
    // In the outline, whose colour was not set: it is opaque black, unlike the empty pixel beside
    // the first letter.
    EXPECT_TRUE(Near(picture.At(96 + 17, 32), {0, 0, 0, 255}));
}

}
}
