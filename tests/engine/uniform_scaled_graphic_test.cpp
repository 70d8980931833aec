/*
 * Fits pictures of known size into boxes and checks where and how large they end up. The fixture
 * registers textures by name in the shared GraphicFactory, the holder finds them by that name, and
 * Place turns the position and scale of its contents into one string. The second test reverses the
 * order: the holders exist first, and SetLoaded on the definition makes them lay out the picture.
 */
#include "engine/display/text/uniform_scaled_graphic.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;

namespace
{

class UniformScaledGraphics : public DisplayScene
{
protected:
    static base::Ref<SpriteSequenceDef> Frame(int width, int height, base::Vector2 center)
    {
        const auto texture = New<platform::Texture2D>(width, height);
        const auto sequence = New<SpriteSequenceDef>();
        sequence->AddFrame(GraphicFactory::Instance().GetTextureManager().AddTextureToCache(texture, "", 1, false),
            center, {0, 1, 1, 1}, {0, 0, float(width), float(height)}, 1);
        return sequence;
    }
    static void Add(std::string_view name, int width, int height, base::Vector2 center = {})
    {
        GraphicFactory::Instance().AddPicture(name, New<platform::Texture2D>(width, height), center);
    }
    // "x y scale" of the contents.
    static std::string Place(UniformScaledGraphic& holder)
    {
        const Drawable& shown = holder.Contents();
        return base::Concat(shown.X(), " ", shown.Y(), " ", shown.ScaleX());
    }
};

}

TEST_F(UniformScaledGraphics, FitTheirBox)
{
    Add("wide", 256, 64);
    Add("small", 32, 32);
    Add("off", 64, 64, {10, 20});
    // The smaller of the two ratios wins, held to upScale, and the spare room is split evenly.
    // "off" in 32 x 64 gets 0.5 and so has 16 above it; its center adds 10 * 0.5 and 20 * 0.5,
    // which makes 5 and 26.
    const struct {
        const char* graphic;
        float width, height, upScale;
        const char* place;
    } cases[] = {{"wide", 128, 128, 1, "0 48 0.5"}, {"small", 128, 128, 1, "48 48 1"},
        {"small", 128, 128, 2, "32 32 2"}, {"small", 128, 128, 10, "0 0 4"}, {"off", 32, 64, 1, "5 26 0.5"}};
    for (const auto& [graphic, width, height, upScale, place] : cases) {
        const auto holder = New<UniformScaledGraphic>(graphic, width, height, upScale);
        EXPECT_EQ(Place(*holder), place) << graphic << " " << upScale;
    }
    const auto holder = New<UniformScaledGraphic>("small", 64, 64, 2);
    // This also puts the growth limit of 2 back to 1, so the place is (128 - 32) / 2 = 48 and (64
    // - 32) / 2 = 16.
    holder->SetMaxWidth(128);
    EXPECT_EQ(Place(*holder), "48 16 1"); // the graphic may no longer grow
    EXPECT_EQ(holder->AdditionalMouseRect(), (base::Rect{0, 0, 128, 64}));
    EXPECT_FALSE(New<UniformScaledGraphic>()->AdditionalMouseRect()); // what shows nothing lets the pointer through

    holder->SetGraphicByID(0);
    EXPECT_EQ(holder->Contents().GraphicName(), "small");
    Drawable* const contents = &holder->Contents();
    // The child goes, but the contents stay the same object, so a reference to them still holds.
    holder->SetGraphicByName("");
    EXPECT_EQ(holder->NumChildren(), 0);
    EXPECT_EQ(&holder->Contents(), contents);
}

TEST_F(UniformScaledGraphics, FitOneSideOnceThePictureIsThere)
{
    GraphicDef* later = GraphicFactory::Instance().GetGraphicDefByName("later");
    const auto wide = New<UniformScaledGraphic>("later", 128.f, 128.f), high = New<UniformScaledGraphic>();
    EXPECT_EQ(wide->AdditionalMouseRect(), (base::Rect{0, 0, 128, 128}));
    // With one side given, the other follows the picture: 100 x 20 at width 50 is scaled by 0.5
    // and 10 high. At height 50 it is scaled by 2.5, under the limit of 3, and 250 wide.
    wide->SetWidth(50);
    high->SetHeight(50, 3);
    high->SetGraphicByName("later");
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    later->Sequences.push_back(Frame(100, 20, {}));
    later->SetLoaded();
    EXPECT_EQ(Place(*wide), "0 0 0.5");
    EXPECT_EQ(wide->MaxHeight(), 10);
    EXPECT_EQ(Place(*high), "0 0 2.5");
    EXPECT_EQ(high->MaxWidth(), 250);

    // A caller that changes the contents also decides how they play.
    wide->Contents().gotoAndPlay(0);
    later->Changed();
    EXPECT_TRUE(wide->Contents().isPlaying());
}

}
