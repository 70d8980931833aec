// Every shader of a whole picture: as delivered or at its neutral setting it changes nothing, and it does its work.
#include "tests/platform/test_scene.h"

#include <map>

namespace platform
{
namespace
{

// Draws one source picture through a material into the target and reads the result. The colours of
// the source depend on the place, so a shifted or flipped result differs too.
class Effects : public testing::Test
{
protected:
    void SetUp() override
    {
        OpenOffscreenWindow();
        Picture drawn{32, 32, std::vector<base::Color32>(32 * 32, base::Color32{0, 0, 0, 0})};
        // The disc of radius 12 around 16, 16 is opaque left of x = 16 and half transparent from
        // there on; outside it the picture is empty. In row 16 it begins at x = 5, which the
        // distances tested below start from.
        for (int y = 0; y < 32; ++y)
            for (int x = 0; x < 32; ++x)
                if (std::hypot(x - 16, y - 16) < 12)
                    drawn.At(x, y) = {std::uint8_t(x * 8), std::uint8_t(y * 8), 90, std::uint8_t(x < 16 ? 255 : 128)};
        source = base::New<Texture2D>(drawn);
        source->SetFilter(Texture::Filter::Point);
        target = base::New<RenderTexture>(32, 32);
    }
    // Through leaves the target active, so it is released before the target goes with the fixture.
    void TearDown() override { Graphics::SetActive(nullptr); }

    Picture Through(Material* material)
    {
        Graphics::Blit(*source, *target, material);
        Graphics::SetActive(target);
        return Graphics::ReadPicture();
    }

    base::Ref<Texture2D> source;
    base::Ref<RenderTexture> target;
};

TEST_F(Effects, NeutralSettingsChangeNothing)
{
    // Results are compared with a plain copy instead of the source, so that what copying itself
    // rounds doesn't count as an effect.
    const Picture plain = Through(nullptr);
    // Values that make shaders neutral whose defaults don't. Shaders that can't be neutral are skipped below.
    const std::map<std::string_view, std::vector<std::pair<std::string_view, std::array<float, 4>>>> neutral = {
        {"Shaders/Greyscale", {{"_Amount", {0}}}},
        {"Shaders/BloomCombine", {{"BloomIntensity", {0}}}},
        {"Shaders/Outline", {{"_Color", {0, 0, 0, 0}}}},
        {"Shaders/SDFOutline", {{"_Color", {0, 0, 0, 0}}}},
    };
    int effects = 0;
    // A shader added later is taken in by itself: it has to be neutral by default, get its values
    // above or join the exceptions.
    for (const Shader& shader : Shader::All()) {
        if (shader.Name() == "Shaders/Highlight" || shader.Name() == "Shaders/BloomExtract"
            || shader.Name() == "Shaders/SignedDistanceField" || shader.GetKind() == Shader::Kind::Mask
            || shader.GetKind() == Shader::Kind::Text)
            continue;
        SCOPED_TRACE(shader.Name());
        const auto material = base::New<Material>(&shader);
        if (const auto values = neutral.find(shader.Name()); values != neutral.end())
            for (const auto& [name, value] : values->second)
                material->SetVector(base::Symbol(name), value);
        const Picture shown = Through(material);
        for (std::size_t i = 0; i < plain.pixels.size(); ++i)
            ASSERT_TRUE(Near(shown.pixels[i], plain.pixels[i])) << i % 32 << ", " << i / 32;
        ++effects;
    }
    // Without this, an empty list of shaders would pass with nothing compared.
    EXPECT_GE(effects, 10);
}

TEST_F(Effects, DoTheirWork)
{
    const auto with
        = [this](std::string_view name, std::vector<std::pair<std::string_view, std::array<float, 4>>> values) {
              const auto material = base::New<Material>(Shader::Find(name));
              for (const auto& [property, value] : values)
                  material->SetVector(base::Symbol(property), value);
              const Picture shown = Through(material);
              KeepPicture(shown, std::string(name.substr(8)));
              return shown;
          };
    const base::Color32 before{80, 128, 90, 255}; // at (10, 16)
    ASSERT_TRUE(Near(Through(nullptr).At(10, 16), before));

    // The tint multiplies each channel: 128 * 0.5 = 64 for green and 255 * 0.5 = 128 for alpha.
    EXPECT_TRUE(Near(with("Shaders/BasicTint", {{"_Tint", {1, 0.5f, 1, 0.5f}}}).At(10, 16), {80, 64, 90, 128}, 3));
    // Without saturation only the value is left, which is the largest channel, 128.
    EXPECT_TRUE(Near(with("Shaders/BasicTint", {{"_HSVPreMult", {1, 0, 1, 0}}}).At(10, 16), {128, 128, 128, 255}));
    // These are the Rec. 709 weights: 0.2126 * 80 + 0.7152 * 128 + 0.0722 * 90 = 115.
    EXPECT_TRUE(Near(with("Shaders/Greyscale", {}).At(10, 16), {115, 115, 115, 255}));
    // Each channel goes 30 % of the way to white, as green does with 128 + 0.3 * 127 = 166.
    EXPECT_TRUE(Near(with("Shaders/Highlight", {}).At(10, 16), {133, 166, 140, 255}));
    EXPECT_TRUE(Near(
        with("Shaders/Flash", {{"_TargetColor", {1, 0, 0, 1}}, {"_ApplyPercent", {1}}}).At(22, 16), {255, 0, 0, 128}));
    EXPECT_EQ(with("Shaders/Flash", {{"_ApplyPercent", {1}}}).At(1, 1).a, 0) << "covers no more than before";

    const Picture blurred = with("Shaders/Blur", {{"_Radius", {6}}});
    // Something arrives three pixels outside the disc, and the edge at x = 5 loses alpha in turn.
    // The pixel at 16, 1 is four away from the disc, within the radius, but in the other
    // direction.
    EXPECT_GT(blurred.At(2, 16).a, 0);
    EXPECT_LT(blurred.At(5, 16).a, 255);
    EXPECT_EQ(blurred.At(16, 1).a, 0) << "only along its direction";

    const Picture outlined = with("Shaders/Outline", {{"_Color", {1, 1, 0, 1}}, {"_Passes", {2}}});
    // Two passes reach two pixels out from x = 5, so 3 is coloured and 1 stays empty.
    EXPECT_TRUE(Near(outlined.At(3, 16), {255, 255, 0, 255}));
    EXPECT_EQ(outlined.At(1, 16).a, 0);
    EXPECT_TRUE(Near(outlined.At(10, 16), before));

    const auto field = base::New<RenderTexture>(32, 32);
    // The field has to be made first, since the outline reads it as a second texture beside the
    // source. The expected pixels are those of the simple outline.
    Graphics::Blit(*source, *field, base::New<Material>(Shader::Find("Shaders/SignedDistanceField")));
    const auto smooth = base::New<Material>(Shader::Find("Shaders/SDFOutline"));
    smooth->SetTexture("_SDFTex"_sym, field);
    smooth->SetColor("_Color"_sym, {1, 1, 0, 1});
    smooth->SetFloat("_Passes"_sym, 2);
    const Picture smoothly = Through(smooth);
    EXPECT_TRUE(Near(smoothly.At(3, 16), {255, 255, 0, 255}));
    EXPECT_EQ(smoothly.At(1, 16).a, 0);
    EXPECT_TRUE(Near(smoothly.At(10, 16), before));

    const Picture flash = with("Shaders/Lightning", {{"_ApplyPercent", {1}}});
    EXPECT_GE(flash.At(10, 25).g, 200);
    const Picture storm = with("Shaders/Lightning", {{"_ApplyPercent", {1}}, {"_DarkLimit", {0.9f}}});
    EXPECT_LT(storm.At(10, 16).g, 60);
    const Picture snow = with("Shaders/GroundSnow", {{"_SnowPercent", {0.5f}}});
    // The source has only 13 * 8 = 104 of red here, so the snow must have lifted it.
    EXPECT_GE(snow.At(13, 27).r, 200) << "on the upper edge";
    EXPECT_TRUE(Near(snow.At(10, 9), Through(nullptr).At(10, 9)));
}

// The way that live effects go: a camera draws a part of the scene into a texture, shaders pass it on, and a quad with
// the last one stands in its place.
TEST_F(Effects, AChainShowsThePartInItsPlace)
{
    TestScene scene;
    SceneObject& part = scene.Add({40, 20, 32, 32}, base::Color::White, source);
    const Picture plain = DrawScene(128, 64);
    // From now on the part should reach the picture only through the camera of layer 12; drawn
    // directly as well, it would show twice.
    part.SetLayer(12);

    const auto camera = base::New<Camera2D>();
    camera->target = base::New<RenderTexture>(64, 64);
    camera->SetView({36, 8, 64, 64}, 1);
    camera->layers = 1 << 12;
    camera->background = base::Color::Clear;
    camera->Render();
    const auto second = base::New<RenderTexture>(64, 64);
    Graphics::Blit(*camera->target, *second, Material::Load("Shaders/BasicTint"));

    SceneObject& replacement = scene.Add({0, 0, 1, 1}, base::Color::White, second, "Materials/EffectPassthroughMat");
    Mesh& mesh = replacement.OwnMesh();
    // The corners run down to -64 and the scale of -1 below turns them round, so the quad covers
    // 36 to 100 across and 8 to 72 down, just what the camera viewed.
    mesh.SetVertices(std::array<base::Vector3, 4>{{{0, 0}, {0, -64}, {64, -64}, {64, 0}}});
    mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}});
    replacement.SetLocal({36, 8, 0}, 0, {1, -1, 1});
    replacement.GetMaterial()->SetShader(Shader::Find("Shaders/Flash"));
    Picture shown = DrawScene(128, 64);
    KeepPicture(shown, "chain");
    for (std::size_t i = 0; i < plain.pixels.size(); ++i)
        ASSERT_TRUE(Near(shown.pixels[i], plain.pixels[i], 4)) << i % 128 << ", " << i / 128;
}

TEST(Blur, SpreadsWithoutLosingLight)
{
    Picture picture{41, 41, std::vector<base::Color32>(41 * 41, base::Color32{255, 255, 255, 0})};
    for (int y = 18; y < 23; ++y)
        for (int x = 18; x < 23; ++x)
            picture.At(x, y).a = 250;
    // The square lies 18 pixels from each border, three times the radius, so hardly anything is
    // lost there and the sum stays near 25 * 250 = 6250. The tolerance leaves room for rounding in
    // many faint pixels.
    Graphics::Blur(picture, 6);
    int sum = 0;
    for (const base::Color32& p : picture.pixels) {
        sum += p.a;
        EXPECT_TRUE(p.a == 0 || p.r >= 250) << "white stays white";
    }
    EXPECT_NEAR(sum, 25 * 250, 600);
    EXPECT_LT(picture.At(20, 20).a, 150);
    EXPECT_GT(picture.At(15, 20).a, 4);
    // Pixels equally far to the left and right, and above and below, must match, or the blur would
    // shift the picture.
    EXPECT_EQ(picture.At(15, 20), picture.At(25, 20));
    EXPECT_EQ(picture.At(20, 15), picture.At(20, 25));
}

}
}
