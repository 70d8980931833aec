/*
 * Follows a graphic from the bytes of a file to pixels and frame numbers. Sheet() builds a sprite
 * sheet in memory, Load() sends it through a loader that answers by callback, and drawables find
 * the graphic by its name. Several tests make the drawable first and load afterwards, since a
 * request has to last until its graphic arrives. Brightness tells the frames apart: a grey value
 * divided by 20 is the page column it came from. Other tests use skeletal, scene and damaged
 * files, and let the factory unload what nobody shows.
 */
#include "base/log.h"
#include "engine/display/assets/scene_loader.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/utils_drawable.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"

namespace engine
{

using base::New;

class DisplayGraphic : public DisplayScene
{
protected:
    // Ten columns of ten pixels: column i is grey with a brightness of 20 i.
    static std::string Page()
    {
        platform::Picture page{100, 20, std::vector<base::Color32>(2000)};
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 100; ++x) {
                // The division cuts first: x = 57 gives 5 * 20 = 100, hex 64. Column 1 is hex 14
                // and column 9 is B4.
                const auto grey = std::uint8_t(x / 10 * 20);
                page.At(x, y) = {grey, grey, grey, 255};
            }
        return page.ToPng();
    }
    // "walk" has ten frames, one for each column; "stand" the second column alone, in a sequence of its own.
    static std::string Sheet()
    {
        FileWriter file;
        const std::string page = Page();
        // The byte count before the PNG data tells where the graphics begin. These four integers
        // are the first 16 bytes, which BrokenFilesAreRefused overwrites one by one.
        file.Ints({1, 100, 20, std::int32_t(page.size())}).data += page;
        file.Ints({2}).Text("walk").Ints({1, 10});
        for (int i = 0; i < 10; ++i)
            file.Ints({0}).Floats({float(i * 10), 0, 10, 20, 0, 0});
        // The origin (5, 20) is the middle of the bottom edge of a 10 by 20 picture, so the bounds
        // begin at (-5, -20).
        file.Text("stand").Ints({1, 1, 0}).Floats({10, 0, 10, 20, 5, 20});
        file.Text(R"({"stand": {"height": 7}})");
        return file.data;
    }
    // Needs a loader that calls back before LoadFromBytes returns, as the result is read right
    // after it. If no answer came, the optional is still empty, which isn't Success.
    static void Load(GraphicLoader& loader, std::string bytes)
    {
        std::optional<GraphicLoadResult> result;
        // The callback captures nothing and reaches the local result through this static pointer,
        // so it has to be set anew on each call.
        static std::optional<GraphicLoadResult>* told;
        told = &result;
        loader.OnComplete = [](GraphicLoader&, GraphicLoadResult is) { *told = is; };
        loader.LoadFromBytes("sheet", std::move(bytes));
        EXPECT_EQ(result, GraphicLoadResult::Success);
    }
};

// One string for all calls checks their order and their number together: "5!" is frame 5, then the
// end.
struct Heard : base::Object {
    std::string what;
    void Loaded() { what += 'l'; }
    void Frame(Drawable& node) { what += std::to_string(node.CurrentFrame()); }
    void Done(Drawable&) { what += '!'; }
};

TEST_F(DisplayGraphic, SheetsBringFrames)
{
    // Somebody asks before there is such a graphic.
    const auto node = New<Drawable>("walk"), sized = New<Drawable>();
    const auto heard = New<Heard>();
    node->OnGraphicLoaded.Add(base::Bind<&Heard::Loaded>(heard));
    sized->LoadFromGraphicName("walk", 30, 30);
    EXPECT_FALSE(node->Loaded());
    EXPECT_GE(base::Log::TakeWarnings().size(), 1u);
    root->addChild(node);
    Load(*New<SpriteSheetLoader>(), Sheet());
    EXPECT_TRUE(sized->Loaded());
    ASSERT_TRUE(node->Loaded());
    EXPECT_EQ(heard->what, "l");
    EXPECT_EQ(node->TotalFrames(), 10);
    EXPECT_EQ(At(Draw(), 5, 5), "000000");
    node->gotoAndStop(-1);
    EXPECT_EQ(node->CurrentFrame(), 9);
    EXPECT_EQ(At(Draw(), 5, 5), "B4B4B4");

    const auto stand = New<Drawable>("stand");
    root->addChild(stand);
    stand->SetPosition({50, 50});
    EXPECT_EQ(stand->GetBounds(), (base::Rect{-5, -20, 10, 20}));
    // At (50, 50) the picture covers x 45 to 55 and y 30 to 50. It shows column 1, brightness 20,
    // hex 14.
    EXPECT_EQ(At(Draw(), 47, 40), "141414");
    EXPECT_EQ(stand->Graphic()->AdditionalData["height"].To(0), 7);
    EXPECT_EQ(stand->Graphic()->DrawableRefCount(), 1);
}

TEST_F(DisplayGraphic, FramesMayBeAskedForBeforeTheirGraphicIsLoaded)
{
    const auto plain = New<Drawable>("walk"), sized = New<Drawable>(), queued = New<Drawable>(),
               playing = New<Drawable>("walk"), other = New<Drawable>("run"), chosen = New<Drawable>("walk");
    sized->LoadFromGraphicName("walk", 30, 30);
    queued->LoadFromGraphicName("walk", -1, -1, true);
    for (const auto& node : {plain, sized, queued, other, chosen})
        node->gotoAndStop(7);
    chosen->SetSequence(1, 3);
    playing->gotoAndPlay(7);
    other->LoadFromGraphicName("walk");
    for (const auto& node : {plain, sized, queued, playing, other})
        root->addChild(node);
    // Time passes while there is nothing to play. It must not count, or the playing node would be
    // past frame 7 after loading.
    Pass(0.1f);
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    Load(*New<SpriteSheetLoader>(), Sheet());
    EXPECT_EQ(plain->CurrentFrame(), 7);
    EXPECT_EQ(sized->CurrentFrame(), 7);
    EXPECT_EQ(queued->CurrentFrame(), 7);
    EXPECT_EQ(playing->CurrentFrame(), 7);
    EXPECT_EQ(chosen->CurrentFrame(), 3);
    EXPECT_EQ(other->CurrentFrame(), 0) << "the frame was meant for another graphic";
}

TEST_F(DisplayGraphic, PlaysAtItsOwnPace)
{
    Load(*New<SpriteSheetLoader>(), Sheet());
    const auto node = New<Drawable>("walk");
    root->addChild(node);
    node->gotoAndPlay(0);
    Pass(0.11f, false);
    EXPECT_EQ(node->CurrentFrame(), 3);

    // An event holds it at its frame for this pass and is told in the next one.
    const auto heard = New<Heard>();
    node->SetFrameEvent(0, 5, base::Bind<&Heard::Frame>(heard));
    node->AnimationCompleted.Add(base::Bind<&Heard::Done>(heard));
    node->SetStopAtEnd(true);
    // The numbers fit thirty frames a second, so 0.2 s would be six more frames, up to 9. The
    // event stops the node short at 5.
    Pass(0.2f, false);
    EXPECT_EQ(node->CurrentFrame(), 5);
    EXPECT_EQ(heard->what, "");
    // Heard writes the frame that is current at the call, so "5" shows that the event is told
    // before the node moves on. Nine more frames would pass the end, and it stops at 9.
    Pass(0.3f, false);
    EXPECT_EQ(heard->what, "5");
    EXPECT_EQ(node->CurrentFrame(), 9);
    EXPECT_FALSE(node->isPlaying());
    Pass(0.3f, false);
    EXPECT_EQ(heard->what, "5!");

    node->SetFrameByPercentOfSequence(0.5f);
    EXPECT_EQ(node->CurrentFrame(), 4); // halves go to the even one
    node->play(Drawable::PlayMode::Backwards);
    root->PauseAnimation();
    Pass(1, false);
    EXPECT_EQ(node->CurrentFrame(), 4);
    root->ResumeAnimation();
    Pass(0.04f, false);
    EXPECT_EQ(node->CurrentFrame(), 3);
}

TEST_F(DisplayGraphic, PlaysUnseenBesideOneThatStopsWhenItIsShown)
{
    Load(*New<SpriteSheetLoader>(), Sheet());
    const auto playing = New<Drawable>("walk"), stopped = New<Drawable>("walk");
    root->addChild(playing);
    playing->gotoAndPlay(0);
    stopped->gotoAndPlay(0);
    // The handler stops its own node while that is being shown. The sibling has to go on being
    // updated all the same.
    stopped->Events().Activated.Add(base::Bind<&Drawable::stop>(stopped));
    root->addChild(stopped);
    Pass(0.11f, false);
    EXPECT_EQ(playing->CurrentFrame(), 3);
}

struct StretchListener : base::Object {
    std::vector<std::pair<float, bool>> heard;
    void Tell(float fraction, bool finished) { heard.emplace_back(fraction, finished); }
};

TEST_F(DisplayGraphic, TellsHowMuchOfAStretchIsPlayed)
{
    Load(*New<SpriteSheetLoader>(), Sheet());
    const auto node = New<Drawable>("walk");
    root->addChild(node);
    const auto listener = New<StretchListener>();
    // Frames 3 to 7 of sequence 0 are told as (frame - 3) / 4: frame 4 gives 0.25, and frame 7
    // gives 1 with the finished flag.
    Utils::MapAnimationSubSequenceToCallback(*node, 0, 3, 7, base::Bind<&StretchListener::Tell>(listener));
    node->gotoAndPlay(0);
    for (int i = 0; i < 20; ++i)
        Pass(1.0f / 30, false);
    const std::vector<std::pair<float, bool>> expected{
        {0.0f, false}, {0.25f, false}, {0.5f, false}, {0.75f, false}, {1.0f, true}};
    EXPECT_EQ(std::vector(listener->heard.begin(), listener->heard.begin() + 5), expected);

    const auto other = New<Drawable>();
    root->addChild(other);
    other->SetPosition({30, 40});
    other->SetScale(2);
    node->SetPosition({10, 10});
    // (22, 32) in the node is (32, 42) in the root. In the other that is (32 - 30) / 2 = 1 and (42
    // - 40) / 2 = 1; the offset (1, 1) is added after the scale.
    EXPECT_EQ(Utils::TransformPoint(*node, *other, {22, 32}, {1, 1}), (base::Vector2{2, 2}));
}

TEST_F(DisplayGraphic, NineSlicesKeepTheirCorners)
{
    Load(*New<SpriteSheetLoader>(), Sheet());
    const auto node = New<Drawable>("stand");
    node->SetNineRect(Drawable::CenterNineRect);
    node->SetWidth(60);
    node->SetHeight(40);
    EXPECT_EQ(node->GetBounds().width, 60);
    EXPECT_EQ(node->GetBounds().height, 40);
    EXPECT_EQ(node->OriginalWidth(), 10);
    EXPECT_EQ(node->OriginalHeight(), 20);
    EXPECT_EQ(New<Drawable>()->OriginalWidth(), 0);
    for (const float size : {7.f, 1.f}) { // less than both borders
        node->SetWidth(size);
        node->SetHeight(size);
        EXPECT_EQ(node->Size(), (base::Vector2{size, size}));
    }
    node->ResetNineSliceSize();
    EXPECT_EQ(node->Size(), (base::Vector2{10, 20}));
}

TEST_F(DisplayGraphic, NineSlicesMayWaitForTheirPicture)
{
    const auto natural = New<Drawable>("walk"), wide = New<Drawable>("walk"), empty = New<Drawable>("walk");
    for (const auto& node : {natural, wide, empty})
        node->SetNineRect(Drawable::DefaultNineRect);
    // Sizes set before loading are kept. The height nobody set becomes the picture's 20, while a
    // width of 0 is a request too: taken for none, it would come out as 10.
    wide->SetWidth(60);
    empty->SetWidth(0);
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    Load(*New<SpriteSheetLoader>(), Sheet());
    EXPECT_EQ(natural->Size(), (base::Vector2{10, 20}));
    EXPECT_EQ(wide->Size(), (base::Vector2{60, 20}));
    EXPECT_LT(empty->Width(), 10);
}

TEST_F(DisplayGraphic, CharactersMoveTheirPieces)
{
    // One piece that stands still, one that jumps from the left to the right and is gone in the third frame.
    const auto pose = [](FileWriter& to, int depth, double x) {
        // The leading 1 says that the piece is there in this frame; the lone 0 byte further down
        // says that it isn't. The fourth double is the shift to the right.
        to.Add(std::uint8_t(1)).Add(std::uint32_t(depth));
        for (const double value : {0.0, 1.0, 1.0, x, 0.0})
            to.Add(value);
    };
    const auto file = [&](int pages) {
        FileWriter to;
        to.Ints({100, 20, pages});
        for (int i = 0; i < pages; ++i) {
            to.Ints({std::int32_t(Page().size())}).data += Page();
        }
        to.Ints({1}).Text<std::int16_t>("puppet").Ints({1, 3, 2});
        to.Ints({0, 50, 0, 10, 20, 0, 0});
        for (int i = 0; i < 3; ++i)
            pose(to, 5, 0);
        to.Ints({pages - 1, 90, 0, 10, 20, 0, 0});
        // At depth 1 the second piece is behind the still one at depth 5; at depth 9 it is in
        // front and reaches from x 5 to 15. So the colour at x = 7 becomes B4 and the bounds grow
        // to 15.
        pose(to, 1, 0);
        pose(to, 9, 5);
        to.Add(std::uint8_t(0));
        return base::Deflate(base::AsBytes(to.data));
    };
    // With one texture frames are meshes, with two each piece is a node.
    for (const int pages : {1, 2}) {
        Load(*New<SkeletalAnimationLoader>(), file(pages));
        const auto node = New<Drawable>("puppet");
        root->addChild(node);
        EXPECT_EQ(At(Draw(), 5, 5), "646464") << pages;
        EXPECT_EQ(node->GetBounds(), (base::Rect{0, 0, 10, 20})) << pages;
        node->gotoAndStop(1);
        EXPECT_EQ(At(Draw(), 7, 5), "B4B4B4") << pages;
        EXPECT_EQ(node->GetBounds().width, 15) << pages;
        node->gotoAndStop(2);
        EXPECT_EQ(At(Draw(), 7, 5), "646464") << pages;
        EXPECT_EQ(At(Draw(), 12, 5), "000000") << pages;
        node->SetTint(base::Color{0, 1, 0, 1});
        EXPECT_EQ(At(Draw(), 7, 5), "006400") << pages;
        EXPECT_EQ(root->GetTopDrawableUnderCoord(3, height - 5), node) << pages;
        node->SetAlpha(0.5f);
        // Measured from the live pieces, so tint and alpha must neither get lost in the baked
        // picture nor be applied twice.
        const std::string color = At(Draw(), 7, 5);
        node->BakeLiveEffects();
        EXPECT_EQ(At(Draw(), 7, 5), color) << pages << " baked";
        EXPECT_TRUE(node->HasTempFrame()) << pages;
        node->RemoveBakedFrame();
        EXPECT_EQ(At(Draw(), 7, 5), color) << pages << " moving again";
        node->Destroy();
        // The next round loads a "puppet" again and must not find the one of this round.
        GraphicFactory::Install(New<GraphicFactory>());
    }
}

TEST_F(DisplayGraphic, ScenesPlaceTheirParts)
{
    FileWriter file;
    // One part at (30, 40), scaled by 2 across and 1 down. With the origin (5, 20) it begins at 30
    // - 2 * 5 = 20 and 40 - 20 = 20.
    file.Text("room").Ints({1, 1}).Text("stand").Ints({30, 40});
    for (const double value : {2.0, 1.0, 0.0})
        file.Add(value);
    FileWriter none;
    none.Ints({1, 1, 0, 0});
    const std::string empty = base::Deflate(base::AsBytes(none.data));
    file.Text(empty).Text(Sheet());
    Load(*New<SceneLoader>(), file.data);

    const auto node = New<Drawable>("room");
    ASSERT_EQ(node->NumChildren(), 1);
    EXPECT_TRUE(node->childByName("stand")->Loaded());
    EXPECT_EQ(node->GetBounds(), (base::Rect{20, 20, 20, 20}));
    node->addChild(New<Drawable>());
    node->Graphic()->Changed(); // shown anew, not once more
    EXPECT_EQ(node->NumChildren(), 2);
    node->SetGraphicDef(nullptr); // its parts go with it
    EXPECT_EQ(node->NumChildren(), 1);
}

TEST_F(DisplayGraphic, BrokenFilesAreRefused)
{
    static GraphicLoadResult result;
    const std::string good = Sheet();
    std::vector<std::string> files{"", "x", good.substr(0, good.size() / 2), good.substr(0, 900)};
    // Every count made enormous.
    for (std::size_t at = 0; at + 4 <= good.size(); at += at < 16 ? 4 : 97) {
        // Four bytes become the largest 32-bit integer. Steps of 4 hit the four header fields
        // exactly; from 16 on, steps of 97 land wherever they fall.
        files.push_back(good);
        files.back().replace(at, 4, "\xFF\xFF\xFF\x7F");
    }
    for (const std::string& file : files) {
        // Not one of the accepted results, so a loader that never answers fails the test.
        result = GraphicLoadResult::NotFound;
        const auto loader = New<SpriteSheetLoader>();
        loader->OnComplete = [](GraphicLoader&, GraphicLoadResult is) { result = is; };
        loader->LoadFromBytes("broken", file);
        EXPECT_TRUE(result == GraphicLoadResult::DataError || result == GraphicLoadResult::Success);
    }
    EXPECT_FALSE(base::Log::TakeWarnings().empty());
}

TEST_F(DisplayGraphic, UnusedTexturesAreGivenBack)
{
    Load(*New<SpriteSheetLoader>(), Sheet());
    GraphicFactory& factory = GraphicFactory::Instance();
    auto walk = New<Drawable>("walk"), stand = New<Drawable>("stand");
    const base::Weak<platform::Texture> texture = factory.GetTextureByID(stand->Graphic()->Sequences[0]->TextureIDs[0]);
    ASSERT_TRUE(texture);
    stand->Destroy();
    factory.UpdateUnreferencedGraphics(181); // another graphic of the same texture is shown
    EXPECT_TRUE(texture);
    walk->Destroy();
    // The time for "walk" starts when its last node is gone, so the 181 from before don't count.
    // After 179 it is still loaded; one more makes 180 and unloads it.
    factory.UpdateUnreferencedGraphics(179);
    EXPECT_TRUE(factory.GetGraphicDefByName("walk")->IsLoaded());
    factory.UpdateUnreferencedGraphics(1);
    EXPECT_FALSE(factory.GetGraphicDefByName("walk")->IsLoaded());
    EXPECT_FALSE(factory.GetGraphicDefByName("stand")->IsLoaded());
}

}
