/*
 * Checks how the engine makes, keeps and draws pictures: pixels drawn or filtered in memory, nodes
 * rendered into textures or cached as named graphics, and textures given up once they go unused.
 * Tests of plain pixels work on a Picture alone. The others build nodes, mostly put them under
 * root, call Draw() and read colours back with At(), in the coordinates of the nodes. A Picture
 * and a texture count their rows from the bottom instead, so y is flipped where one is read
 * directly.
 */
#include "engine/display/drawable_bitmap.h"
#include "engine/display/drawable_game_object.h"
#include "engine/display/effects/filter_blur.h"
#include "engine/display/effects/filter_colorize.h"
#include "engine/display/effects/live_effect_handler.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/image_segmentation.h"
#include "engine/display/render_to_texture_utils.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/text/bitmap_drawing_extensions.h"
#include "engine/display/text/color_palette.h"
#include "platform/app/time.h"
#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "tests/engine/display_scene.h"

#include <gmock/gmock.h>

namespace engine
{

using base::Color;
using base::Color32;
using base::New;
using platform::Picture;
using testing::ElementsAre;

namespace
{

constexpr Color32 ink{255, 255, 255, 255}, none{0, 0, 0, 0};

Picture Empty(int width, int height)
{
    // Both sides are widened before they are multiplied, so the product isn't limited to the range
    // of int.
    return {width, height, std::vector<Color32>(std::size_t(width) * std::size_t(height), none)};
}

// Rows from the top; '#' where something was drawn.
std::string Rows(const Picture& picture)
{
    // Row 0 of a Picture is the bottom one, so the loop runs downwards to put the top row first.
    // Each row ends with a space, the last one too, which is why the expected texts end with one.
    // A pixel counts as drawn as soon as it differs from none, however faint it is.
    std::string rows;
    for (int y = picture.height - 1; y >= 0; --y) {
        for (int x = 0; x < picture.width; ++x)
            rows += picture.At(x, y) == none ? '.' : '#';
        rows += ' ';
    }
    return rows;
}

}

using Pictures = PictureScene;

TEST_F(Pictures, GiveTheirMemoryBackWhenTheyArentSeen)
{
    // Static, so that the lambdas can use it without capturing anything.
    static double now;
    constexpr platform::Time::Source byHand{[] { return now; }, [](double) { }};
    // The time is written before the frame begins, so that the new frame starts with it.
    const auto setTime = [](double to) {
        now = to;
        platform::Time::BeginFrame();
    };
    platform::Time::SetSource(&byHand);
    setTime(1000);
    LiveEffectHandler& effects = LiveEffectHandler::Instance();
    const base::Ref<platform::RenderTexture> target = effects.GetNewRenderTexture({128, 128});
    target->Handle();
    effects.ReturnTexture(target);
    effects.PostUpdate();
    // No time has passed since the texture was returned, so it is still pooled and a request for
    // the same size gets that very object.
    EXPECT_EQ(effects.GetNewRenderTexture({128, 128}), target);
    effects.ReturnTexture(target);
    setTime(1010);
    effects.PostUpdate();
    // After ten seconds PostUpdate has let the pooled texture go. The test still holds the old one
    // through target, so a new texture can't pass for it by having the same address.
    EXPECT_NE(effects.GetNewRenderTexture({128, 128}), target);

    // 3 MB each, and 8 may stay for a minute.
    TextureManager& manager = GraphicFactory::Instance().GetTextureManager();
    std::vector<base::Ref<platform::Texture2D>> pages;
    for (int i = 0; i < 4; ++i) {
        pages.push_back(New<platform::Texture2D>(1000, 800, [] { return Empty(1000, 800); }));
        manager.AddTextureToCache(pages.back(), "page", 1, true);
    }
    // Calls RestUnseen once for each page, since one call handles one page, and then writes a '#'
    // for each page that still has memory to free, in the order of pages.
    const auto held = [&] {
        for (int i = 0; i < 4; ++i) // one a frame
            manager.RestUnseen();
        std::string all;
        for (const auto& page : pages)
            all += page->RestFrees() > 0 ? '#' : '.';
        return all;
    };
    // Asking for the handle counts as a use. The pages are last used at 1011 (page 2), 1012 (page
    // 0), 1013 (page 3) and 1014 (page 1), an order that differs from the one they were added in.
    for (const int i : {2, 0, 3, 1}) {
        setTime(now + 1);
        pages[std::size_t(i)]->Handle();
    }
    // At 1014 the oldest use is three seconds back, so nothing is freed although the four pages
    // together exceed the 8 MB.
    EXPECT_EQ(held(), "####");
    setTime(now + 20);
    // At 1034 the limit counts: pages 2 and 0, unused the longest, go. Pages 3 and 1 take about 6
    // MB together and fit.
    EXPECT_EQ(held(), ".#.#");
    setTime(now + 60);
    // At 1094 the last two have been unused for 81 and 80 seconds, more than the minute, so they
    // go as well, though they fit the limit.
    EXPECT_EQ(held(), "....");
    // byHand is a local whose address the clock was given, so it has to be withdrawn before the
    // test returns.
    platform::Time::SetSource(nullptr);
    platform::Time::BeginFrame();
}

TEST(BitmapDrawing, DrawsFromTheTopLeftCorner)
{
    using namespace BitmapDrawingExtensions;
    // Here y counts down from the top row. Points outside the picture are dropped: of (0, 0), (5,
    // 0) and (0, -1) only the first shows. A horizontal line lacks its right end whichever way it
    // is drawn, so x from 0 to 3 gives pixels 0 to 2, and a line from a point to itself draws
    // nothing. A circle of radius 0 is its centre pixel. The flood fill starts below a line that
    // crosses row 2 and fills row 3 alone.
    const struct {
        void (*draw)(Picture&);
        const char* rows;
    } cases[] = {
        {[](Picture& p) { DrawPixel(p, 0, 0, ink), DrawPixel(p, 5, 0, ink), DrawPixel(p, 0, -1, ink); },
            "#.... ..... ..... ..... "},
        {[](Picture& p) { DrawLine(p, {0, 0}, {3, 0}, ink); }, "###.. ..... ..... ..... "},
        {[](Picture& p) { DrawLine(p, {3, 0}, {0, 0}, ink); }, "###.. ..... ..... ..... "},
        {[](Picture& p) { DrawLine(p, {0, 0}, {1, 3}, ink); }, "#.... #.... .#... ..... "},
        {[](Picture& p) { DrawLine(p, {2, 2}, {2, 2}, ink); }, "..... ..... ..... ..... "},
        {[](Picture& p) { DrawRectangle(p, {0, 0, 3, 2}, ink); }, "####. #..#. ###.. ..... "},
        {[](Picture& p) { DrawFilledRectangle(p, {3, 2, 5, 5}, ink); }, "..... ..... ...## ...## "},
        {[](Picture& p) { DrawCircle(p, 2, 1, 1, ink); }, "..#.. .#.#. ..#.. ..... "},
        {[](Picture& p) { DrawCircle(p, 2, 1, 0, ink); }, "..... ..#.. ..... ..... "},
        {[](Picture& p) { DrawFilledCircle(p, 2, 1, 1, ink); }, "..... .##.. ..... ..... "},
        {[](Picture& p) { DrawLine(p, {0, 2}, {5, 2}, ink), FloodFill(p, 1, 3, ink); }, "..... ..... ##### ##### "},
    };
    for (const auto& [draw, rows] : cases) {
        // A new picture for each case, so that no drawing sees what an earlier one left.
        Picture picture = Empty(5, 4);
        draw(picture);
        EXPECT_EQ(Rows(picture), rows) << "case " << &draw - &cases[0].draw;
    }
}

TEST(Filters, BlurOutwardAndKeepTheShape)
{
    const auto blur = New<FilterBlur>();
    blur->Init(2, 1);
    EXPECT_EQ(blur->GetName(), "Blur2i1");
    // The added width covers both sides, two pixels on each.
    EXPECT_EQ(blur->GetAddedWidth(), 4);
    Picture picture = Empty(5, 5);
    picture.At(2, 2) = {200, 100, 0, 255};
    blur->ApplyFilter(picture);
    EXPECT_EQ(picture.At(2, 2).a, 255);
    // 255 / 3 is 85, and half of that is 42.5, which comes out as 43. The centre stays fully
    // opaque, so the blur adds a soft rim without thinning the shape.
    EXPECT_EQ(picture.At(1, 2).a, 43); // a third along the row, half of that along the column
    EXPECT_EQ(picture.At(0, 2).a, 0);
    EXPECT_EQ(Rows(picture), "..... .###. .###. .###. ..... ");

    // A filter's name spells out its settings, so it changes with Init. Names of cached graphics
    // are built from it, which keeps differently set filters apart.
    const auto colorize = New<FilterColorize>();
    EXPECT_EQ(colorize->GetName(), "Colorizer1g1b1");
    colorize->Init(0, 0.5f, 1);
    EXPECT_EQ(colorize->GetName(), "Colorizer0g0.5b1");
    colorize->ApplyFilter(picture);
    // The colour is replaced, not multiplied: blue was 0 in the source and is now 255. Half of 255
    // comes out as 128, and the alpha left by the blur stays.
    EXPECT_EQ(picture.At(1, 2), (Color32{0, 128, 255, 43}));
}

TEST_F(Pictures, OfANodeLeaveItAsItWas)
{
    // The node sits between two siblings, so its index of 1 would change if it were taken out and
    // added again at the end.
    const auto parent = Box(20, 20, 60, 40, blue), node = New<Drawable>();
    root->addChild(parent);
    parent->addChild(Box(0, 0, 5, 5, green));
    parent->addChild(node);
    parent->addChild(Box(5, 5, 5, 5, green));
    node->addChild(Box(2, 0, 8, 4, red));
    node->SetPosition({3, 4});
    Pass(0);

    // The picture keeps the node's own position: the red box covers x from 3 + 2 = 5 to 12 and y
    // from 4 to 7. Rows of the texture count from the bottom, hence 9 - y.
    const auto whole = RenderToTextureUtils::RenderToTexture(*node, 20, 10);
    EXPECT_EQ(whole->GetPixel(4, 9 - 4), Color::Clear);
    EXPECT_EQ(whole->GetPixel(5, 9 - 4), red);
    EXPECT_EQ(whole->GetPixel(12, 9 - 7), red);
    EXPECT_EQ(whole->GetPixel(12, 9 - 8), Color::Clear);
    // This form crops to the content, which is 8 by 4, so half of it is 4 by 2.
    const auto half = RenderToTextureUtils::RenderToTextureScaled(*node, 0.5f);
    EXPECT_EQ(half->Width(), 4);
    EXPECT_EQ(half->Height(), 2);
    EXPECT_EQ(half->GetPixel(0, 0), red);
    // The 8 by 4 content grows by 2 to 16 by 8 and keeps its proportions. Half of the square stays
    // clear: row 1 belongs to that half, row 8 doesn't.
    const auto fitted = RenderToTextureUtils::RenderToTextureScaled(*node, 16, 16);
    EXPECT_EQ(fitted->GetPixel(0, 8), red);
    EXPECT_EQ(fitted->GetPixel(0, 1), Color::Clear);

    EXPECT_EQ(node->Position(), base::Vector2(3, 4));
    EXPECT_EQ(node->Scale(), 1);
    EXPECT_EQ(parent->getChildIndex(node), 1);
    parent->SetLayer(5);
    EXPECT_EQ(node->Inherited().Layer.RealValue(), 5); // the node inherits its parent's layer
    parent->SetLayer(0);
    const Picture screen = Draw();
    // 20 + 3 + 2 and 20 + 4 give the first red pixel, just above the second green box, which
    // starts at y 25.
    EXPECT_EQ(At(screen, 25, 24), "FF0000");
}

TEST_F(Pictures, OfANodeBecomeGraphics)
{
    const auto node = Box(0, 0, 10, 6, red);
    const std::string name = CacheHelper::Cache(*node, {2, 1, 6, 4}, "card", true);
    EXPECT_EQ(name, "CachedcardSX1SY1");
    const auto copy = New<Drawable>(name);
    copy->SetPosition({50, 50});
    root->addChild(copy);
    // The part that was cut out keeps its offset: it starts at (2, 1) in the node, so the copy at
    // (50, 50) is red from (52, 51) on and empty to the left of that.
    EXPECT_EQ(At(Draw(), 52, 51), "FF0000");
    EXPECT_EQ(At(Draw(), 51, 51), "000000");

    const auto blur = New<FilterBlur>(), sharper = New<FilterBlur>();
    blur->Init(3, 1);
    const base::Ref<Filter> filters[] = {blur, New<FilterColorize>()};
    const std::string glow = Filter::ApplyFiltersAndCache(*node, filters, "card");
    // The names of the filters follow in the order they are applied.
    EXPECT_EQ(glow, "FilterGeneratedcardSX1SY1_Blur3i1_Colorizer1g1b1");
    copy->LoadFromGraphicName(glow);
    // A blur of 3 adds three pixels on each side, so 10 by 6 becomes 16 by 12. The origin stays at
    // the node's corner, and the glow begins at -3.
    EXPECT_EQ(copy->GetBounds(), base::Rect(-3, -3, 16, 12));
    const Picture screen = Draw();
    // The colorizer has its initial 1, 1, 1, which turns the red box white. The next point lies
    // one pixel left of the node's edge at 50, within the rim.
    EXPECT_EQ(At(screen, 55, 53), "FFFFFF");
    EXPECT_NE(At(screen, 49, 53), "000000");
    EXPECT_EQ(Filter::ApplyFiltersAndCache(*node, filters, "card"), glow);
}

TEST_F(Pictures, GlowLiesBehindItsNode)
{
    const auto node = Box(40, 30, 20, 10, red);
    root->addChild(node);
    Pass(0);
    const auto glow = RenderToTextureUtils::GetBlurredBackground(*node, 4, {10, 10, 10, 10});
    glow->SetPosition(node->Position());
    // Index 0 puts the glow before the node in drawing order. Its bounds already start at -10, so
    // giving it the node's position lines the two up.
    root->addChildAt(glow, 0);
    EXPECT_EQ(glow->GetBounds(), base::Rect(-10, -10, 40, 30));
    const Picture screen = Draw();
    EXPECT_EQ(At(screen, 45, 35), "FF0000");
    // Three pixels left of the node there is glow. The glow ends at 40 - 10 = 30, so x 20 is
    // black.
    EXPECT_NE(At(screen, 37, 35), "000000");
    EXPECT_EQ(At(screen, 20, 35), "000000");
    const auto same = RenderToTextureUtils::GetBlurredBackgroundRect(*node, node->ScreenBounds(), 4, true);
    EXPECT_EQ(same->GetBounds(), base::Rect(0, 0, 20, 10));
}

TEST_F(Pictures, OnesThatCodeDraws)
{
    const auto bitmap = New<DrawableBitmap>("chart", 20, 10), second = New<DrawableBitmap>("chart", 20, 10);
    EXPECT_EQ(second->Drawable(), nullptr);
    second->DrawLine({0, 0}, {5, 5}, red);
    second->Apply();
    bitmap->DrawFilledRectangle({0, 0, 5, 5}, green);
    bitmap->Apply();
    root->addChild(bitmap->Drawable());
    const Picture screen = Draw();
    // The red line of second also runs through (4, 4), so green here shows that two bitmaps with
    // the same name don't mix. The right edge, 5, isn't filled.
    EXPECT_EQ(At(screen, 4, 4), "00FF00");
    EXPECT_EQ(At(screen, 5, 4), "000000");
}

TEST_F(Pictures, OfObjectsOutsideTheTree)
{
    const auto object = New<platform::SceneObject>("chest"), lid = New<platform::SceneObject>();
    lid->SetParent(object);
    lid->SetLayer(3);
    // Far from the origin on purpose: the picture is centred at (20, 20) all the same.
    object->SetLocalPosition({500, 500, 40});
    platform::Mesh& mesh = object->OwnMesh();
    mesh.SetVertices(std::array<base::Vector3, 4>{{{-1, 1}, {-1, -1}, {1, -1}, {1, 1}}});
    mesh.SetUVs(std::array<base::Vector2, 4>{});
    mesh.SetColors(std::array<Color, 4>{red, red, red, red});
    mesh.SetIndices(std::array<std::int32_t, 6>{0, 3, 1, 3, 2, 1});
    object->SetMaterial(platform::Material::Load("Materials/SpriteMat"));

    const auto live = New<DrawableGameObject>();
    live->Zoom = 2;
    live->Init(object, 40, 40);
    root->addChild(live);
    Picture screen = Draw();
    EXPECT_EQ(At(screen, 20, 20), "FF0000");
    EXPECT_EQ(At(screen, 5, 20), "000000");
    // Drawing must leave the layers as they were. The lid and its parent have different ones, so a
    // single layer written back to both would show.
    EXPECT_EQ(lid->Layer(), 3);
    EXPECT_EQ(object->Layer(), 0);
    live->Clear();
    EXPECT_EQ(At(Draw(), 20, 20), "000000");

    // Statics let the lambda below work without captures. They outlast the test, so chest and
    // asked are set anew on each run and answers is emptied at the end.
    static platform::SceneObject* chest;
    static int asked;
    static std::vector<base::Callback<void(platform::SceneObject&)>> answers;
    chest = object;
    asked = 0;
    // Only stores the callback, so the test decides when and in which order the objects arrive.
    const auto later = [](base::Callback<void(platform::SceneObject&)> answer) {
        ++asked;
        answers.push_back(answer);
    };
    live->Init("chest", 20, 20, later);
    live->Init("chest", 40, 40, later);
    const auto other = New<DrawableGameObject>();
    other->Init("chest", 40, 40, later); // waits for the same picture
    other->SetX(50);
    root->addChild(other);
    // Three calls of Init make two requests: 20 by 20 and 40 by 40 differ, while other shares the
    // second.
    EXPECT_EQ(asked, 2);
    answers[0](*chest); // isn't what it shows now
    EXPECT_EQ(At(Draw(), 20, 20), "000000");
    // One answer serves both drawables; other is moved by 50, so its centre is at x 70.
    answers[1](*chest);
    screen = Draw();
    EXPECT_EQ(At(screen, 20, 20), "FF0000");
    EXPECT_EQ(At(screen, 70, 20), "FF0000");
    live->Clear();
    screen = Draw();
    EXPECT_EQ(At(screen, 20, 20), "000000");
    // Clearing one of them must not take the shared picture from the other.
    EXPECT_EQ(At(screen, 70, 20), "FF0000");
    answers.clear();
}

TEST_F(Pictures, HavePalettes)
{
    Picture picture = Empty(4, 4);
    std::fill_n(picture.pixels.begin(), 3, Color32{255, 0, 0, 255});
    std::fill_n(picture.pixels.begin() + 3, 5, Color32{40, 40, 40, 255});
    picture.pixels[8] = {235, 0, 0, 255};
    picture.pixels[9] = {0, 0, 255, 254}; // nearly opaque isn't enough
    const auto palette = New<ColorPalette>();
    EXPECT_EQ(palette->GetColorful(3), Color::White);
    EXPECT_EQ(palette->MostCommonColor(), Color::White);
    // The two reds differ by 20 / 255, about 0.078, which is under the 0.12 given here, so they
    // form one group of 4 with an average of (3 * 255 + 235) / 4 = 250, or 0.98. The blue pixel
    // and the six transparent ones count for nothing.
    palette->FindColors(*New<platform::Texture2D>(picture), 0.12f, 1);
    ASSERT_EQ(palette->Colors().size(), 2u);
    EXPECT_EQ(palette->Colors()[0].Count, 5);
    EXPECT_EQ(palette->Colors()[1].Count, 4);
    EXPECT_NEAR(palette->Colors()[1].AverageColor.r, 0.98f, 0.001f);
    // The argument says how many of the commonest colours compete. With 2 the red wins over the
    // commoner grey, with 1 only the grey is left.
    EXPECT_EQ(palette->GetColorful(2), palette->Colors()[1].AverageColor);
    EXPECT_EQ(palette->GetColorful(1), palette->Colors()[0].AverageColor);
    EXPECT_EQ(ColorPalette::GetComplimentry(red), (Color{0, 1, 1, 1}));
    EXPECT_EQ(ColorPalette::GetComplimentry({0, 1, 1, 1}), red);

    root->addChild(&palette->GetDebugView());
    EXPECT_EQ(palette->GetDebugView().NumChildren(), 3 + 2 * 2);
    const auto ofNode = New<ColorPalette>();
    // The box lives only until the end of this statement, so its colours must be read within the
    // call.
    ofNode->FindColors(*Box(0, 0, 40, 40, green), 0.12f, 0);
    EXPECT_EQ(ofNode->MostCommonColor(), green);
}

TEST(ImageSegmentation, FindsTheColours)
{
    Picture picture = Empty(40, 40);
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x)
            picture.At(x, y) = x < 20 ? Color32{220, 20, 20, 255} : Color32{20, 20, 200, 255};
    const auto result = ImageSegmentation::Compute(picture);
    EXPECT_EQ(result.Picture.pixels, picture.pixels);
    ASSERT_EQ(result.Regions.size(), 3u); // all of it, and the two
    // Half of the picture, 20 * 40 pixels.
    EXPECT_EQ(result.Regions[1].Count, 800);
    EXPECT_EQ(result.Regions[2].Count, 800);
    // Alpha is left out of the distance; with it the result would be about 361. An empty picture
    // has no regions at all, not even the one for the whole.
    EXPECT_NEAR(ImageSegmentation::GetEuclClr({1, 0, 0, 1}, {0, 0, 0, 0}), 255, 1e-9);
    EXPECT_EQ(ImageSegmentation::Compute({}).Regions.size(), 0u);
}

}
