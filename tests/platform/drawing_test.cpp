// Pictures drawn by cameras on a real context, compared pixel by pixel.
#include "tests/platform/test_scene.h"

namespace platform
{
namespace
{

// Add puts a box into the scene and DrawScene returns the scene as a picture. Without a sort key,
// what is added later lies in front.
class Drawing : public testing::Test, public TestScene
{
protected:
    void SetUp() override { OpenOffscreenWindow(); }
};

TEST_F(Drawing, NearerObjectsCoverAndTransparentOnesBlend)
{
    SceneObject& red = Add({0, 0, 16, 16}, {1, 0, 0, 1});
    Add({8, 0, 16, 16}, {0, 0, 1, 0.5f});
    Picture picture = DrawScene(32, 32, 1, base::Color::Black);
    EXPECT_TRUE(Near(picture.At(4, 8), {255, 0, 0, 255}));
    // Half of blue over red: 255 * 0.5 gives 128 in both channels, and the picture stays opaque.
    EXPECT_TRUE(Near(picture.At(12, 8), {128, 0, 128, 255}));
    EXPECT_TRUE(Near(picture.At(20, 8), {0, 0, 128, 255}));
    EXPECT_TRUE(Near(picture.At(12, 20), {0, 0, 0, 255}));
    red.SetSortKey(0); // in front now
    EXPECT_TRUE(Near(DrawScene(32, 32).At(12, 8), {255, 0, 0, 255}));
}

TEST_F(Drawing, ACaptureDrawnAgainLooksLikeTheScene)
{
    const auto soft = base::New<Texture2D>(Picture{2, 1, {{255, 200, 100, 255}, {255, 200, 100, 0}}});
    Add({0, 0, 32, 32}, {1, 1, 1, 0.8f}, soft);
    SceneObject& glow = Add({4, 4, 10, 10}, {0.5f, 0.5f, 0.5f, 1}, soft);
    glow.GetMaterial()->SetInt("_DstMode"_sym, 1);
    const base::Color ground = base::Color::FromHex(0x306090);
    const Picture direct = DrawScene(32, 32, 1, ground);

    const auto camera = base::New<Camera2D>();
    camera->target = base::New<RenderTexture>(32, 32);
    camera->SetView({0, 0, 32, 32}, 1);
    // Captured on a clear ground, since the real one comes in when the capture is drawn over it;
    // otherwise it would count twice.
    camera->background = base::Color::Clear;
    camera->Render();
    // The first objects must be gone, or they would be drawn again along with the capture.
    objects.clear();
    base::Object::Sweep();
    Add({0, 0, 32, 32}, base::Color::White, camera->target);
    const Picture again = DrawScene(32, 32, 1, ground);
    KeepPicture(direct, "direct");
    KeepPicture(again, "again");
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 32; ++x)
            ASSERT_TRUE(Near(direct.At(x, y), again.At(x, y), 3)) << x << ", " << y;
}

TEST_F(Drawing, MasksLimitWhatTheyMask)
{
    // The stencil byte holds both layers: the lower six bits (63) the outer one, the upper two
    // (192) the inner one, so 64 * 3 stands for inner layer 3. In these cases compare 8 lets
    // everything through, 3 wants equality and 6 a difference, each on the bits that read selects.
    struct Case {
        const char* what;
        int reference, compare, read;
        bool insideOuter, insideInner, outside; // whether it shows there
    };
    // An outer mask of layer 5 at 0 … 24, within it an inner one of layer 3 at 8 … 16.
    const Case cases[] = {
        {"not masked", 0, 8, 255, true, true, true},
        {"masked by the outer one", 5, 3, 63, true, true, false},
        {"cut out of the outer one", 5, 6, 63, false, false, true},
        {"masked by the inner one", 64 * 3, 3, 192, false, true, false},
        {"cut out of the inner one", 64 * 3, 6, 192, true, false, true},
    };
    const auto set = [](SceneObject& object, int reference, int compare, int read, int write) {
        object.GetMaterial()->SetInt("_StencilRef"_sym, reference);
        object.GetMaterial()->SetInt("_CompOp"_sym, compare);
        object.GetMaterial()->SetInt("_ReadMask"_sym, read);
        object.GetMaterial()->SetInt("_WriteMask"_sym, write);
    };
    // The outer mask writes 5. The inner one, drawn from 8 to 28, passes only where the lower bits
    // are already 5, so it ends at 24 and leaves 5 + 192 = 197 up to there. With reference and
    // read mask 192, 197 & 192 = 192 matches at x = 12, while 5 & 192 = 0 at x = 4 doesn't.
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        set(Add({0, 0, 24, 8}, {1, 1, 1, 0.5f}, nullptr, "Materials/MaskMat"), 5, 8, 255, 63);
        set(Add({8, 0, 20, 8}, base::Color::White, nullptr, "Materials/MaskMat"), 5 + 64 * 3, 3, 63, 192);
        set(Add({0, 0, 32, 8}, {0, 1, 0, 1}, nullptr, "Materials/DrawInMaskMat"), c.reference, c.compare, c.read, 255);
        const Picture picture = DrawScene(32, 8);
        // The inner mask is white, so it would also give a green of 255 if masks left any colour.
        // Where false is expected, this shows that they don't.
        EXPECT_EQ(picture.At(4, 4).g == 255, c.insideOuter);
        EXPECT_EQ(picture.At(12, 4).g == 255, c.insideInner);
        EXPECT_EQ(picture.At(28, 4).g == 255, c.outside) << "the inner mask reaches beyond the outer one";
        objects.clear();
        base::Object::Sweep();
    }
}

// Two sprites on the same texture are one draw call, whatever stands hidden between them.
TEST_F(Drawing, HiddenSpritesAndTheirMasksCostNothing)
{
    Add({0, 0, 8, 8}, base::Color::White);
    Add({0, 0, 8, 8}, base::Color::White, nullptr, "Materials/MaskMat").GetMaterial()->SetInt("_StencilRef"_sym, 5);
    // With an alpha of 0 it shows nothing, and its mask serves nobody else, so both are left out.
    // The white sprites before and after them then become neighbours and share one call.
    SceneObject& hidden = Add({0, 0, 8, 8}, {0, 1, 0, 0}, nullptr, "Materials/DrawInMaskMat");
    hidden.GetMaterial()->SetInt("_StencilRef"_sym, 5);
    hidden.GetMaterial()->SetInt("_CompOp"_sym, 3);
    Add({8, 0, 8, 8}, base::Color::White);
    // Taking the counts starts them anew, so the next ones belong to this drawing alone.
    Renderer::TakeCounts();
    DrawScene(16, 8);
    EXPECT_EQ(Renderer::TakeCounts().drawCalls, 1);
}

// Its texture may rest meanwhile.
TEST_F(Drawing, WhatIsCoveredAltogetherIsNotDrawn)
{
    struct Case {
        const char* what;
        base::Rect box;
        base::Color color;
        float radians;
        int triangles;
    };
    // A box 15.6 wide still covers the centre of the last pixel at 15.5, one of 15 doesn't. A
    // cover that lets light through or is turned doesn't spare what lies behind it.
    const Case cases[] = {
        {"covers all", {0, 0, 16, 8}, base::Color::Black, 0, 4},
        {"lacks less than half a pixel", {0, 0, 15.6f, 8}, base::Color::Black, 0, 4},
        {"leaves a column", {0, 0, 15, 8}, base::Color::Black, 0, 6},
        {"lets something shine through", {0, 0, 16, 8}, {0, 0, 0, 0.9f}, 0, 6},
        {"stands askew", {-1, -1, 18, 10}, base::Color::Black, 0.2f, 6},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Four boxes of two triangles make 8. This one alone is left out when it is covered, which
        // makes 6, the 4 + 2 of the first two cases.
        Add({0, 0, 16, 8}, base::Color::White, OneColor({255, 0, 0, 255}));
        Add({0, 0, 4, 8}, base::Color::White, nullptr, "Materials/MaskMat").GetMaterial()->SetInt("_StencilRef"_sym, 5);
        SceneObject& cover = Add(c.box, c.color);
        cover.SetLocal(cover.LocalPosition(), c.radians, {1, 1, 1});
        SceneObject& masked = Add({0, 0, 8, 8}, {0, 1, 0, 1}, nullptr, "Materials/DrawInMaskMat");
        masked.GetMaterial()->SetInt("_StencilRef"_sym, 5);
        masked.GetMaterial()->SetInt("_CompOp"_sym, 3);
        Renderer::TakeCounts();
        const Picture picture = DrawScene(16, 8);
        EXPECT_EQ(Renderer::TakeCounts().triangles, c.triangles + 2);
        EXPECT_TRUE(Near(picture.At(2, 4), {0, 255, 0, 255})) << "its mask is behind the cover";
        EXPECT_EQ(picture.At(6, 4).g, 0);
        objects.clear();
        base::Object::Sweep();
    }
}

TEST_F(Drawing, AMaskTakesTheShapeOfItsTexture)
{
    const auto left = base::New<Texture2D>(Picture{2, 1, {{0, 0, 0, 255}, {0, 0, 0, 0}}});
    left->SetFilter(Texture::Filter::Point);
    // The colour's alpha of 0 doesn't count for a mask: its texture alone gives the shape, here
    // the left half, with a sharp edge at x = 8. An ordinary sprite of that alpha would show
    // nothing.
    SceneObject& mask = Add({0, 0, 16, 8}, {1, 1, 1, 0}, left, "Materials/MaskMat");
    mask.GetMaterial()->SetInt("_StencilRef"_sym, 1);
    SceneObject& list = Add({0, 0, 16, 8}, base::Color::White, nullptr, "Materials/DrawInMaskMat");
    list.GetMaterial()->SetInt("_StencilRef"_sym, 1);
    list.GetMaterial()->SetInt("_CompOp"_sym, 3);
    const Picture picture = DrawScene(16, 8);
    EXPECT_EQ(picture.At(4, 4).a, 255) << "a faded mask still masks";
    EXPECT_EQ(picture.At(12, 4).a, 0);
}

TEST_F(Drawing, EqualsDontOverwriteEachOtherWhereAsked)
{
    // With _ZTest 2 an object is left out where one of the same key was drawn before, with 4 it
    // goes on top.
    const auto add = [this](float x, int key, bool noOverwrite) {
        SceneObject& object = Add({x, 0, 16, 8}, {1, 1, 1, 0.5f});
        object.SetSortKey(key);
        object.GetMaterial()->SetInt("_ZTest"_sym, noOverwrite ? 2 : 4);
    };
    add(0, 262000, true);
    add(8, 262000, true);
    add(16, 262000, false); // the same key, but overwrites
    add(0, 261999, true); // one step nearer
    // Each layer of half white covers half of what is left: one gives 128, two give 191 and three
    // would give 223. At x = 12 three objects overlap, but the second has the first one's key and
    // drops out, so 191 remains.
    const Picture picture = DrawScene(32, 8);
    EXPECT_TRUE(Near(picture.At(4, 4), {255, 255, 255, 191}));
    EXPECT_TRUE(Near(picture.At(12, 4), {255, 255, 255, 191}))
        << "the second of one key is left out where the first is";
    EXPECT_TRUE(Near(picture.At(20, 4), {255, 255, 255, 191})) << "what overwrites draws on top of its equal";
    EXPECT_TRUE(Near(picture.At(28, 4), {255, 255, 255, 128}));
}

TEST_F(Drawing, CamerasChooseByLayerPlaceAndDepth)
{
    // Works on a copy, so the target and the background set here don't reach the camera under
    // test.
    const auto shows = [](const Camera2D& from) {
        const auto camera = base::New<Camera2D>(from);
        camera->target = base::New<RenderTexture>(64, 32);
        camera->background = base::Color::Clear;
        camera->Render();
        Graphics::SetActive(camera->target);
        const Picture picture = Graphics::ReadPicture();
        Graphics::SetActive(nullptr);
        return picture;
    };
    SceneObject& object = Add({10, 4, 2, 2}, base::Color::White);
    const base::Ref<Camera2D> camera = base::New<Camera2D>();
    // SetView returns the visible size in scene units, 64 / 2 by 32 / 2. The object at 10, 4 with
    // a size of 2 thus fills the pixels 20 to 23 across and 8 to 11 down.
    const base::Vector2 size = camera->SetView({0, 0, 64, 32}, 2);
    EXPECT_EQ(size, base::Vector2(32, 16));
    Picture picture = shows(*camera);
    EXPECT_EQ(picture.At(20, 8).a, 255);
    EXPECT_EQ(picture.At(23, 11).a, 255);
    EXPECT_EQ(picture.At(19, 8).a, 0);
    EXPECT_EQ(picture.At(24, 8).a, 0);

    camera->SetView({16, 4, 64, 32}, 1); // the part from there on
    // The object now lies in the corner of the view, so pixel 0, 0 tells whether it is drawn. The
    // limit of depth is somewhere between 129.9 and 131.
    object.SetLocalPosition({16, 4, 129.9f});
    EXPECT_EQ(shows(*camera).At(0, 0).a, 255);
    object.SetLocalPosition({16, 4, 131});
    EXPECT_EQ(shows(*camera).At(0, 0).a, 0) << "too far away";
    // That limit is counted from the camera and moves along with it.
    camera->position.z -= 1000;
    object.SetWorldPosition({16, 4, 131 - 1000});
    EXPECT_EQ(shows(*camera).At(0, 0).a, 0);
    object.SetWorldPosition({16, 4, -1000});
    EXPECT_EQ(shows(*camera).At(0, 0).a, 255);

    object.SetLayer(11);
    EXPECT_EQ(shows(*camera).At(0, 0).a, 0);
    // A set of bits, one for each layer number; before this the camera left layer 11 out.
    camera->layers = 1 << 11 | 1 << 3;
    EXPECT_EQ(shows(*camera).At(0, 0).a, 255);
}

TEST_F(Drawing, SpritesShareDrawCallsAndShades)
{
    const auto red = OneColor({200, 40, 0, 255}), blue = OneColor({0, 0, 200, 255});
    Texture* textures[] = {red, blue, nullptr};
    // The steps at 15 and 21 make each of the three textures appear plain, grey, and grey with a
    // highlight. Neither a change of texture nor one of shade may begin a new draw call.
    for (int i = 0; i < 30; ++i) {
        SceneObject& object = Add({float(i), 0, 1, 8}, base::Color::White, textures[i % 3]);
        if (i >= 15)
            object.GetMaterial()->SetFloat("_Greyscale"_sym, 1);
        if (i >= 21)
            object.GetMaterial()->SetFloat("_Highlight"_sym, 1);
    }
    Renderer::TakeCounts();
    const Picture picture = DrawScene(30, 8);
    const Renderer::Counts counts = Renderer::TakeCounts();
    EXPECT_EQ(counts.drawCalls, 1);
    EXPECT_EQ(counts.triangles, 60);
    EXPECT_TRUE(Near(picture.At(0, 4), {200, 40, 0, 255}));
    EXPECT_TRUE(Near(picture.At(1, 4), {0, 0, 200, 255}));
    EXPECT_TRUE(Near(picture.At(2, 4), {255, 255, 255, 255}));
    EXPECT_TRUE(Near(picture.At(15, 4), {82, 75, 96, 255}));
    // The highlight moves a channel 30 % of the way to white, from the grey of the same texture at
    // 15: 82 + 0.3 * 173 = 134.
    EXPECT_TRUE(Near(picture.At(21, 4), {134, 129, 144, 255}));
    EXPECT_TRUE(Near(picture.At(22, 4), {96, 91, 108, 255}));
}

TEST_F(Drawing, WholePicturesMayBeGivenDownToMinusOne)
{
    const auto halves = base::New<Texture2D>(Picture{1, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}}}); // red below
    halves->SetFilter(Texture::Filter::Point);
    SceneObject& object = Add({0, 0, 8, 8}, base::Color::White, halves);
    // If coordinates from 0 down to -1 were clamped, the edge row, red, would fill the whole box.
    // Green at the other end shows that the second row is reached too.
    object.OwnMesh().SetUVs(std::array<base::Vector2, 4>{{{0, 0}, {0, -1}, {1, -1}, {1, 0}}});
    const Picture picture = DrawScene(8, 8);
    EXPECT_TRUE(Near(picture.At(4, 1), {255, 0, 0, 255}));
    EXPECT_TRUE(Near(picture.At(4, 7), {0, 255, 0, 255}));
}

TEST_F(Drawing, ATextureThatRestsIsReadAgainWhenItIsDrawn)
{
    const auto red = OneColor({255, 0, 0, 255}, 2, 2), kept = OneColor({0, 0, 255, 255});
    // The source gives green where the texture began as red, which tells pixels that were read
    // again from pixels that were never let go.
    red->SetSource([] { return Picture{2, 2, std::vector<base::Color32>(4, {0, 255, 0, 255})}; });
    Add({0, 0, 8, 8}, base::Color::White, red);
    Add({8, 0, 8, 8}, base::Color::White, kept);
    EXPECT_TRUE(Near(DrawScene(16, 8).At(4, 4), {255, 0, 0, 255}));
    red->Rest();
    kept->Rest(); // the texture has no source to be read from again
    const Picture after = DrawScene(16, 8);
    EXPECT_TRUE(Near(after.At(4, 4), {0, 255, 0, 255}));
    EXPECT_TRUE(Near(after.At(12, 4), {0, 0, 255, 255}));
}

TEST_F(Drawing, ADestroyedTextureShowsNothing)
{
    const auto texture = OneColor({255, 255, 255, 255});
    const base::Weak<Texture2D> seen = texture;
    Add({0, 0, 8, 8}, base::Color::White, texture);
    EXPECT_EQ(DrawScene(8, 8).At(4, 4).a, 255);
    texture->Destroy();
    EXPECT_FALSE(seen);
    EXPECT_FALSE(objects[0]->GetMaterial()->MainTexture());
    // A material whose texture was destroyed draws nothing, whereas one that was given no texture
    // draws its plain colour.
    EXPECT_EQ(DrawScene(8, 8).At(4, 4).a, 0);
    // The Ref still holds the object after Destroy, so it can be called; Apply brings nothing
    // back, and its pixels read as clear.
    texture->Apply();
    EXPECT_EQ(texture->GetPixel(0, 0), base::Color::Clear);
}

TEST_F(Drawing, ReservedQuadsCostNothingAndBrokenTrianglesAreLeftOut)
{
    SceneObject& object = Add({0, 0, 8, 8}, base::Color::White);
    Mesh& mesh = object.OwnMesh();
    std::vector<base::Vector3> vertices(mesh.Vertices().begin(), mesh.Vertices().end());
    // Resizing fills up with zeros, here and in the indices. The added triangles join vertex 0
    // with itself, have no area and aren't counted.
    vertices.resize(12);
    std::vector<std::int32_t> indices(mesh.Indices().begin(), mesh.Indices().end());
    indices.resize(18);
    mesh.SetVertices(vertices);
    mesh.SetIndices(indices);
    Renderer::TakeCounts();
    EXPECT_EQ(DrawScene(8, 8).At(4, 4).a, 255);
    EXPECT_EQ(Renderer::TakeCounts().triangles, 2);
    // Twelve vertices allow the indices 0 to 11, so 99 and -1 each cost their whole triangle,
    // while the two real ones stay.
    indices.insert(indices.end(), {0, 1, 99, -1, 2, 3});
    mesh.SetIndices(indices);
    EXPECT_EQ(DrawScene(8, 8).At(4, 4).a, 255);
    EXPECT_EQ(Renderer::TakeCounts().triangles, 2);
}

TEST_F(Drawing, WithoutGraphicsTheSameIsCounted)
{
    const auto texture = OneColor({255, 0, 0, 255});
    for (int i = 0; i < 10; ++i)
        Add({float(i), 0, 1, 1}, base::Color::White, texture);
    const auto camera = base::New<Camera2D>();
    camera->SetView({0, 0, 256, 256}, 1);
    Renderer::TakeCounts();
    camera->Render();
    const Renderer::Counts real = Renderer::TakeCounts();
    // The same objects and camera are used once more, so both counts describe one scene.
    Window::OpenNull(256, 256);
    camera->Render();
    const Renderer::Counts null = Renderer::TakeCounts();
    EXPECT_EQ(null.drawCalls, 1);
    EXPECT_EQ(null.triangles, real.triangles);
    EXPECT_EQ(null.objects, 10);
    EXPECT_EQ(Graphics::ReadPicture().At(0, 0).a, 0);
    Window::Close();
    OpenOffscreenWindow(); // a new context: what kept its pixels shows again
    // Keep holds on to the pixels beyond the life of a context, so the texture can be filled again
    // after the window is closed and opened.
    const auto kept = base::New<Texture2D>(Picture{1, 1, {{0, 255, 0, 255}}}, Texture2D::Copy::Keep);
    Window::Close();
    OpenOffscreenWindow();
    Add({0, 0, 8, 8}, base::Color::White, kept);
    EXPECT_TRUE(Near(DrawScene(8, 8).At(4, 4), {0, 255, 0, 255}));
}

}
}
