/*
 * Drives the one GraphicFactory through loading, sharing, retrying and unloading graphics, with
 * scripted web answers in place of a server. A test registers records with Add, puts file contents
 * into answers or sets a script of its own, and starts the work with Load, LoadGraphicByID or a
 * Drawable. Results arrive while the test runs rounds of sleeping, delivering worker results and
 * running a frame or pass, so the waiting loops have a limit of rounds. The fixture's script notes
 * its requests in asked, which shows whether a file was fetched again.
 */
#include "engine/display/graphic_factory.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"

#include <thread>

namespace engine
{

using base::New;

namespace
{

// A page of 20 x 10 pixels, the left half white, and graphics of one frame: "left" and "right", or those asked for.
std::string Sheet(std::initializer_list<const char*> names = {"left", "right"})
{
    platform::Picture page{20, 10, std::vector<base::Color32>(200)};
    // i % 20 is the column: pixel 9 ends the white half of the first row, pixel 10 begins the red
    // half, and pixel 20 is white again.
    for (int i = 0; i < 200; ++i)
        page.pixels[std::size_t(i)] = i % 20 < 10 ? base::Color32{255, 255, 255, 255} : base::Color32{255, 0, 0, 255};
    FileWriter file;
    file.Ints({1, 20, 10}).Text(page.ToPng()).Ints({std::int32_t(names.size())});
    // The first graphic starts at x 0 and those after it at x 10. With the default names "left" is
    // white and "right" is red; with {"right", "left"} it is the other way round.
    float x = 0;
    for (const char* name : names)
        file.Text(name).Ints({1, 1, 0}).Floats({std::exchange(x, 10), 0, 10, 10, 0, 0});
    return file.data;
}

class GraphicFactoryTest : public DisplayScene
{
protected:
    GraphicFactoryTest()
    {
        EngineSettings::Instance().AssetRoot = "http://files/";
        platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
            // Keeps what follows the last slash, such as "pack?v=1 ", so that tests can compare
            // requests without the root.
            asked += url.substr(url.rfind('/') + 1) + " ";
            // Copied before the erase below, which destroys the string at the front.
            const std::string file = answers.empty() ? "" : answers.front();
            if (answers.size() > 1)
                answers.erase(answers.begin());
            // An answer without bytes becomes a 404, so a missing file can be queued like any
            // other answer.
            return platform::WebRequest::Answer{file.empty() ? 404 : 200, file};
        });
    }
    ~GraphicFactoryTest() override
    {
        // The script holds this, so it is replaced before the members it uses are destroyed.
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    static GraphicFactory& Factory() { return GraphicFactory::Instance(); }
    // Registers the record, then looks it up by name, so the result is the graphic that the
    // factory holds and not the parsed name set.
    static GraphicDef* Add(std::string_view record)
    {
        const auto set = New<GraphicDefNameSet>(*base::Json::Parse(record));
        Factory().AddGraphicName(*set);
        return Factory().GetGraphicDefByName(set->Name);
    }
    struct Waiter : base::Object {
        // Gets one space per answer, after the name or after "-" for null. Load counts these
        // spaces, so the names of graphics loaded here must not contain any.
        std::string told;
        void Loaded(GraphicDef* graphic) { told += graphic ? graphic->Name() + " " : "- "; }
    };
    // Loads graphics, and returns what their listeners are told.
    std::string Load(std::initializer_list<std::int32_t> ids)
    {
        const auto waiter = New<Waiter>();
        for (const std::int32_t id : ids)
            Factory().GetLoadedGraphicDef(id, base::Bind<&Waiter::Loaded>(waiter));
        // Ends when there are as many answers as ids. After 2000 rounds of at least a millisecond
        // it gives up, and the short text then fails the caller's comparison instead of hanging
        // the test.
        for (int i = 0; i < 2000 && std::ranges::count(waiter->told, ' ') < std::ssize(ids); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
            RunPass({0, 0, false});
        }
        return waiter->told;
    }

    std::vector<std::string> answers; // the last one again and again
    // The requests in the order they were made, each followed by a space; a test that sets its own
    // script adds nothing here.
    std::string asked;
};

}

TEST_F(GraphicFactoryTest, RecordsTellWhereAndHowLarge)
{
    // The two ids differ on purpose: the graphic takes its ID from graphic_id, 5, and not from id,
    // 4.
    GraphicDef& gold = *Add(R"({"id": 4, "graphic_id": 5, "graphic": "Icons/gold", "type": 1, "v": 3, "export_params":
        {"available_sizes": ["128x64", "default", "any", "256x256", "1x2x3"]}})");
    EXPECT_EQ(gold.ID, 5);
    EXPECT_EQ(gold.AssetURL(), "http://files/Icons//gold");
    std::string sizes;
    for (const auto& one : Factory().GetAllGraphicsByName("gold"))
        sizes += one->Size.ToString() + " ";
    // Five sizes are listed but three graphics exist: "any" and "1x2x3" give none. The default
    // comes first as -1x-1, then the larger size before the smaller, whatever the order in the
    // record.
    EXPECT_EQ(sizes, "-1x-1:Default 256x256:no 128x64:no ");
    const struct {
        // The smallest size that covers the request wins: 100x50 fits into 128x64, while 150x75 is
        // too wide for it and takes 256x256. A width of -1 gives the default, whose own width is
        // -1.
        int width, height, best;
    } cases[] = {{100, 50, 128}, {200, 200, 256}, {150, 75, 256}, {-1, 50, -1}, {10, 10, 128}};
    for (const auto& [width, height, best] : cases)
        EXPECT_EQ(Factory().GetSizedGraphicDefByID(5, width, height)->Size.Width, best) << width;

    // A type number that is not known and an array in place of the parameter object must still
    // give a usable graphic, of type None.
    EXPECT_EQ(
        Add(R"({"id": 6, "graphic": "odd", "type": 9, "export_params": []})")->Type, GraphicDef::ExportType::None);
}

TEST_F(GraphicFactoryTest, AFileIsFetchedOnceForAllWhoWantIt)
{
    Add(R"({"id": 1, "graphic": "pack", "type": 1})");
    // asset_id makes this graphic a part of the file of record 1, so the request is for "pack" and
    // not for "left".
    Add(R"({"id": 2, "graphic": "left", "type": 1, "export_params": {"asset_id": 1}})");
    Add(R"({"id": 3, "graphic": "right", "type": 1, "export_params": {"asset_id": 1}})");
    Add(R"({"id": 4, "graphic": "other", "type": 1, "export_params": {"asset_id": 1}})");
    answers = {Sheet()};
    // Three listeners wait for one file. The one whose graphic is not in it is told null, so
    // nobody is left waiting.
    EXPECT_EQ(Load({2, 3, 4}), "left right - "); // the file has no "other"
    Factory().LoadGraphicByID(2); // is there already
    EXPECT_EQ(Load({77, 0}), "- - "); // nobody knows them
    Factory().LoadGraphicByID(2); // is there already

    Add(R"({"id": 11, "graphic": "gone", "type": 1})");
    Add(R"({"id": 12, "graphic": "a", "type": 1, "export_params": {"asset_id": 11}})");
    Add(R"({"id": 13, "graphic": "b", "type": 1, "export_params": {"asset_id": 11}})");
    answers = {""};
    // One failed request answers both listeners, since both graphics lie in the file of record 11.
    EXPECT_EQ(Load({12, 13}), "- - ");
    EXPECT_EQ(asked, "pack?v=1 gone?v=1 ");
    // Looking up a graphic that failed must not request it again; asked is compared once more
    // below for that reason.
    EXPECT_EQ(Factory().GetGraphicDefByID(13)->LoadStatus, GraphicDef::LoadState::Failed);
    EXPECT_EQ(asked, "pack?v=1 gone?v=1 ");
    base::Log::TakeWarnings({"not downloaded"});
}

// The player may change the setting while a worker reads the file.
TEST_F(GraphicFactoryTest, ARestedPictureComesBackInTheSizeThatItHad)
{
    Add(R"({"id": 1, "graphic": "wide", "type": 1})");
    FileWriter file;
    file.Ints({1, 320, 10}).Text(platform::Picture{320, 10, std::vector(3200, base::Color32{255, 0, 0, 255})}.ToPng());
    file.Ints({1}).Text("wide").Ints({1, 1, 0}).Floats({0, 0, 320, 10, 0, 0});
    platform::WebRequest::SetScript(
        [&](const std::string&, const std::string&) { return platform::WebRequest::Answer{200, file.data}; });
    const auto node = New<Drawable>("wide");
    root->addChild(node);
    const base::Scoped changedLater(GraphicLoader::ScaleSpriteTextures, false);
    Factory().LoadGraphicByID(1);
    for (int i = 0; i < 2000 && !node->Loaded(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // The setting is switched on both sides of Deliver, so that it differs between the start
        // of the worker's job and its return.
        GraphicLoader::ScaleSpriteTextures = false; // when the file is given to a worker
        platform::Worker::Deliver();
        GraphicLoader::ScaleSpriteTextures = true; // when it comes back
        RunPass({0, 0, false});
    }
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    // After the rest the texture has to be restored for the next drawing. The setting is true by
    // now, yet the pixel must look as it did when the file was read with false.
    Factory().GetTextureByID(1)->Rest();
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
}

TEST_F(GraphicFactoryTest, DamagedFilesAreFetchedAnewOnce)
{
    Add(R"({"id": 1, "graphic": "left", "type": 1})");
    Add(R"({"id": 2, "graphic": "right", "type": 1})");
    // The cut takes the last four bytes, which belong to the last float of the last graphic.
    // "left" is whole in this file and "right" is not.
    const std::string good = Sheet(), damaged = good.substr(0, good.size() - 4);
    answers = {damaged, good};
    // The damaged file is fetched a second time although the wanted "left" was whole in it; the
    // second answer is good.
    EXPECT_EQ(Load({1}), "left ");
    EXPECT_EQ(asked, "left?v=1 left?v=1 ");

    // The sheet that came for "left" holds a "right" too, so graphic 2 is set back to unloaded to
    // make the next Load fetch its own file.
    Factory().GetGraphicDefByID(2)->Unloaded();
    // Swapping the names does not change the length of the sheet, so the same cut now falls into
    // "left". As the only answer it is given to the repeated request as well, which ends in
    // DataError.
    answers = {Sheet({"right", "left"}).substr(0, good.size() - 4)}; // the wanted one is whole
    EXPECT_EQ(Load({2}), "- ");
    EXPECT_EQ(Factory().GetGraphicDefByID(2)->LoadStatus, GraphicDef::LoadState::DataError);

    // Later they may be whole.
    const auto node = New<Drawable>("right");
    root->addChild(node);
    // Two damaged answers use up one attempt, the fetch and its repetition; the attempt after that
    // gets the good file.
    answers = {damaged, damaged, good};
    int seconds = 0;
    for (; seconds < 4000 && !node->Loaded(); ++seconds) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        EnterFrameManager::Instance().EnterFrame(1, 1);
    }
    EXPECT_TRUE(node->Loaded());
    // A round passes 1 to EnterFrame and so counts as a second. Waits of 60 and then 120 must go
    // by, so fewer than 180 rounds would mean that the retries come too quickly.
    EXPECT_GE(seconds, 60 + 120);
    base::Log::TakeWarnings({"Loading Failed"});
}

TEST_F(GraphicFactoryTest, PicturesComeOnceTheServerIsBack)
{
    Add(R"({"id": 1, "graphic": "left", "type": 1})");
    Add(R"({"id": 2, "graphic": "right", "type": 1, "export_params": {"asset_id": 1}})");
    bool away = true;
    platform::WebRequest::SetScript([&](const std::string&, const std::string&) {
        // The sheet is sent even with the 503, so the status alone has to make the request fail.
        return platform::WebRequest::Answer{away ? 503 : 200, Sheet()};
    });
    const auto node = New<Drawable>("right");
    root->addChild(node);
    // The listeners are told null while the server is away instead of being kept until it is back.
    EXPECT_EQ(Load({1, 2}), "- - ");
    away = false;
    // Nothing asks for the graphic again here; frames alone must bring the waiting download, and
    // with it the node's picture.
    for (int i = 0; i < 2000 && !node->Loaded(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        EnterFrameManager::Instance().EnterFrame(1, 1);
    }
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    EXPECT_EQ(Load({1}), "left ");
    base::Log::TakeWarnings({"downloads wait", "Graphic Failed to Load"});
}

TEST_F(GraphicFactoryTest, MovementsComeOnceTheServerIsBack)
{
    Add(R"({"id": 1, "graphic": "moves", "type": 4, "export_params":
        {"avatars": [{"avatar": "drill", "animations": ["Strike"]}]}})");
    FileWriter file;
    file.Ints({2, 1}).Text<std::int16_t>("drill").Text<std::int16_t>("Strike").Ints({8, 0});
    bool away = true;
    platform::WebRequest::SetScript([&](const std::string&, const std::string&) {
        return platform::WebRequest::Answer{away ? 503 : 200, base::Deflate(base::AsBytes(file.data))};
    });
    struct Actor : base::Object {
        // 0 means not told yet and -1 told null, so the loop below can wait for a change from 0.
        std::int32_t frames = 0;
        void Learned(SkeletalAnimationSequenceData* sequence) { frames = sequence ? sequence->Length : -1; }
    };
    const auto first = New<Actor>(), second = New<Actor>();
    AnimationAvatar& avatar = *Factory().GetAnimationAvatar("drill");
    // True although the animation is not there yet: the avatar knows it from the record and will
    // tell the listener later.
    EXPECT_TRUE(avatar.GetAnimation("Strike", base::Bind<&Actor::Learned>(first)));
    EXPECT_EQ(Load({1}), "- ");
    // The second actor asks after the failure and the first asked before it; one successful
    // download has to serve both.
    EXPECT_TRUE(avatar.GetAnimation("Strike", base::Bind<&Actor::Learned>(second)));
    away = false;
    for (int i = 0; i < 2000 && second->frames == 0; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        EnterFrameManager::Instance().EnterFrame(1, 1);
    }
    EXPECT_EQ(first->frames, 8);
    EXPECT_EQ(second->frames, 8);
    base::Log::TakeWarnings({"downloads wait"});
}

TEST_F(GraphicFactoryTest, ALaterVersionBringsNewAnimations)
{
    platform::WebRequest::SetScript([](const std::string& url, const std::string&) {
        // The "v" of the record ends up in the address, which is how the script knows which file
        // to give.
        const bool isNew = url.ends_with("?v=2");
        FileWriter file;
        file.Ints({2, isNew ? 2 : 1}).Text<std::int16_t>("drill").Text<std::int16_t>("Strike").Ints({8, 0});
        if (isNew)
            file.Text<std::int16_t>("drill").Text<std::int16_t>("Jump").Ints({5, 0});
        return platform::WebRequest::Answer{200, base::Deflate(base::AsBytes(file.data))};
    });
    struct Actor : base::Object {
        std::int32_t frames = 0;
        void Learned(SkeletalAnimationSequenceData* sequence) { frames = sequence ? sequence->Length : -1; }
    };
    // Uses a new actor for each call, so frames starts at 0 and an earlier answer cannot end the
    // wait. It returns 0 if nothing came within 2000 rounds.
    const auto lengthOf = [](std::string_view animation) {
        const auto actor = New<Actor>();
        Factory().GetAnimationAvatar("drill")->GetAnimation(animation, base::Bind<&Actor::Learned>(actor));
        for (int i = 0; i < 2000 && actor->frames == 0; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
            EnterFrameManager::Instance().EnterFrame(1, 1);
        }
        return actor->frames;
    };
    Add(R"({"id": 1, "graphic": "moves", "type": 4, "v": 1, "export_params":
        {"avatars": [{"avatar": "drill", "animations": ["Strike"]}]}})");
    // The old version has to be loaded before the new record is added; otherwise the test would
    // not show that a later one replaces it.
    EXPECT_EQ(lengthOf("Strike"), 8);
    Add(R"({"id": 1, "graphic": "moves", "type": 4, "v": 2, "export_params":
        {"avatars": [{"avatar": "drill", "animations": ["Strike", "Jump"]}]}})");
    EXPECT_EQ(lengthOf("Jump"), 5);
    base::Log::TakeWarnings({"More than 1 GraphicDef"}); // the old version and the new one
}

TEST_F(GraphicFactoryTest, NoFileShowsThePicturesOfAnother)
{
    // Puts a page into the texture cache first, so that an index of -1 in the next file would
    // reach this page if it were accepted.
    New<SpriteSheetLoader>()->LoadFromBytes("sheet", Sheet());
    FileWriter file;
    file.Ints({20, 10, 1}).Text(platform::Picture{20, 10, std::vector<base::Color32>(200)}.ToPng());
    file.Ints({1}).Text<std::int16_t>("puppet").Ints({1, 0, 1, -1, 0, 0, 10, 10, 0, 0}); // its page is the one before
    New<SkeletalAnimationLoader>()->LoadFromBytes("puppets", base::Deflate(base::AsBytes(file.data)));
    // The puppet is refused as a whole, with a single warning, rather than registered with a wrong
    // picture.
    EXPECT_FALSE(Factory().HasGraphicDefByName("puppet"));
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(GraphicFactoryTest, WhatStoodForAGraphicIsForgotten)
{
    // Both nodes ask for graphics that are unknown so far, one by name and one by number, and get
    // something that stands in for them.
    const auto node = New<Drawable>("left"), numbered = New<Drawable>(7);
    root->addChild(node);
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    New<SpriteSheetLoader>()->LoadFromBytes("sheet", Sheet());
    Add(R"({"id": 7, "graphic": "right", "type": 1})");
    EXPECT_TRUE(node->Loaded());
    EXPECT_TRUE(numbered->Loaded());
    base::Object::Sweep();
    Factory().UpdateUnreferencedGraphics(200);
    EXPECT_TRUE(node->Loaded());
    EXPECT_EQ(At(Draw(), 5, 5), "FFFFFF");
}

TEST_F(GraphicFactoryTest, WhatStandsForNothingStays)
{
    // Weak references keep nothing alive, so after the sweep they tell whether the factory itself
    // holds on to these two.
    const base::Weak<GraphicDef> none = Factory().GetGraphicDefByID(0), broken = Factory().GetGraphicDefByID(-1);
    base::Object::Sweep();
    EXPECT_TRUE(none && broken);
    EXPECT_EQ(Factory().GetGraphicDefByName(""), none);
}

TEST_F(GraphicFactoryTest, PackagedGraphicsAreFetchedWhenTheyWereUnloaded)
{
    New<SpriteSheetLoader>()->LoadFromBytes("sheet", Sheet());
    Add(R"({"id": 7, "graphic": "left", "type": 1})"); // the table comes later
    // Shown once and destroyed, the graphic has no user left and the update may unload it.
    New<Drawable>("left")->Destroy();
    Factory().UpdateUnreferencedGraphics(180);
    EXPECT_FALSE(Factory().GetGraphicDefByID(7)->IsLoaded());
    answers = {Sheet()};
    // The sheet first came from bytes, without a request; now the record's address is needed to
    // get it back.
    EXPECT_EQ(Load({7}), "left ");
}

TEST_F(GraphicFactoryTest, SizesThatOnlyTheFileNamesComeBackToo)
{
    FileWriter file;
    file.Ints({-1, 1, 1, 1, 1}).Text(platform::Picture{1, 1, {{255, 0, 0, 255}}}.ToPng()).Ints({2});
    // The flag after the name tells whether a size follows: the first coin has none and is the
    // default, the second is 20x20.
    file.Text("coin").Add(false).Ints({1, 1, 0}).Floats({0, 0, 1, 1, 0, 0});
    file.Text("coin").Add(true).Ints({20, 20, 1, 1, 0}).Floats({0, 0, 1, 1, 0, 0});
    answers = {file.data};
    Add(R"({"id": 1, "graphic": "coin", "type": 1})");
    EXPECT_EQ(Load({1}), "coin ");
    // The record lists no sizes, so this one can be found only after the file has been read.
    GraphicDef& small = *Factory().GetSizedGraphicDefByID(1, 20, 20);
    EXPECT_EQ(small.Size.Width, 20);
    Factory().UnloadGraphicDef(small);
    // The small coin has no record of its own, so it has to come back with the file of record 1.
    const auto node = New<Drawable>(&small);
    EXPECT_EQ(Load({1}), "coin ");
    EXPECT_TRUE(small.IsLoaded());
}

TEST_F(GraphicFactoryTest, WhatWasLoadedAheadGoesIfNobodyShowsIt)
{
    Add(R"({"id": 7, "graphic": "left", "type": 1})");
    Add(R"({"id": 8, "graphic": "right", "type": 1})");
    // One graphic per sheet, so that loading 7 does not bring 8 along and the other way round.
    answers = {Sheet({"left"})};
    Factory().LoadGraphicByID(7);
    EXPECT_EQ(Load({7}), "left ");
    answers = {Sheet({"right"})};
    Factory().LoadGraphicByID(8);
    EXPECT_EQ(Load({8}), "right ");
    const auto shown = New<Drawable>(8);
    // Graphic 7 was loaded but never had a Drawable, and that must not protect it from unloading;
    // 8 stays because shown uses it.
    Factory().UpdateUnreferencedGraphics(180);
    EXPECT_FALSE(Factory().GetGraphicDefByID(7)->IsLoaded());
    EXPECT_TRUE(shown->Loaded());
}

TEST_F(GraphicFactoryTest, TexturesHaveNumbersOfTheirOwn)
{
    TextureManager& textures = Factory().GetTextureManager();
    const auto small = New<platform::Texture2D>(10, 10), large = New<platform::Texture2D>(100, 50);
    EXPECT_EQ(textures.AddTextureToCache(small, "small", 0.5f, true), 1);
    EXPECT_EQ(textures.AddTextureToCache(large, "", 1, false), 2);
    // Adding a texture again gives its old number, and the new name and scale are ignored: the
    // scale below is still 0.5.
    EXPECT_EQ(textures.AddTextureToCache(small, "again", 1, true), 1);
    EXPECT_EQ(textures.GetTextureScale(small), 0.5f);
    EXPECT_EQ(textures.GetTextureScale(New<platform::Texture2D>()), 1);
    // Four bytes per pixel: 10 x 10 gives 400 and 100 x 50 gives 20000, written as 20.0K, so K
    // stands for 1000. The largest comes first.
    EXPECT_EQ(textures.DescribeCache(),
        " 100x50 32bit 20.0K \nsmall 10x10 32bit 400 \nTotal Texture Count:2\nAprox Memory:20.4K\n");

    GraphicDef graphic;
    graphic.Sequences.push_back(New<SpriteSequenceDef>());
    // Number 1 appears twice and 9 does not exist; neither may add a warning to the one for
    // texture 2.
    graphic.Sequences[0]->TextureIDs = {1, 2, 1, 9};
    textures.UnloadGraphicTextures(graphic);
    EXPECT_FALSE(textures.GetTextureByID(1));
    EXPECT_EQ(textures.GetTextureByID(2), large);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u); // texture 2 may not be unloaded
    // Number 1 is free by now but is not given out again, so an old number cannot lead to a
    // different texture.
    EXPECT_EQ(textures.AddTextureToCache(New<platform::Texture2D>(), "", 1, true), 3);
}

TEST_F(GraphicFactoryTest, UnloadingLeavesWhatIsShown)
{
    // Two tables of pieces on one page.
    const std::int32_t page
        = Factory().GetTextureManager().AddTextureToCache(New<platform::Texture2D>(), "page", 1, true);
    for (const char* name : {"hat", "cape"}) {
        const auto pieces = New<GraphicDef>();
        pieces->SetName(name);
        // Both tables point to the same page, so the page may go only when neither is in use.
        pieces->AnimationSetPieces["head"] = New<PieceBitmapInfo>(page, base::Rect{0, 1, 1, 1}, 2, 2, base::Vector2{});
        pieces->SetLoaded();
        Factory().AddGraphicDef(pieces);
    }
    const auto hat = New<Drawable>("hat");
    New<Drawable>("cape")->Destroy();
    Factory().UpdateUnreferencedGraphics(180);
    // The cape has no user any more, but the hat still needs the page they share.
    EXPECT_TRUE(Factory().GetTextureByID(page));
    hat->Destroy();
    Factory().UpdateUnreferencedGraphics(180);
    EXPECT_FALSE(Factory().GetTextureByID(page));
    EXPECT_FALSE(Factory().GetGraphicDefByName("cape")->IsLoaded());

    // A scene that is a part of itself.
    const auto scene = New<GraphicDef>();
    scene->SetName("room");
    // The scene names itself as its element. This must neither count as a user that keeps it
    // loaded nor send the unloading round in circles.
    scene->SceneElements.push_back({0, "", "room"});
    scene->SetLoaded();
    Factory().AddGraphicDef(scene);
    New<Drawable>("room")->Destroy();
    Factory().UpdateUnreferencedGraphics(180);
    EXPECT_FALSE(scene->IsLoaded());
}

TEST_F(GraphicFactoryTest, PagesThatAreThereAlreadyAreNotKeptTwice)
{
    const std::string page = platform::Picture{1, 1, {{255, 0, 0, 255}}}.ToPng();
    FileWriter file;
    // Two pages with the same picture, then two graphics: "shown" lies on page 0 and "other" on
    // page 1, so each can lose its page separately.
    file.Ints({2, 1, 1}).Text(page).Ints({1, 1}).Text(page).Ints({2});
    file.Text("shown").Ints({1, 1, 0}).Floats({0, 0, 1, 1, 0, 0});
    file.Text("other").Ints({1, 1, 1}).Floats({0, 0, 1, 1, 0, 0});
    answers = {file.data};
    Add(R"({"id": 1, "graphic": "pack", "type": 1})");
    Add(R"({"id": 2, "graphic": "shown", "export_params": {"asset_id": 1}})");
    Add(R"({"id": 3, "graphic": "other", "export_params": {"asset_id": 1}})");
    EXPECT_EQ(Load({2, 3}), "shown other ");
    const auto node = New<Drawable>(2);
    // Each round unloads "other" and fetches the whole file again, including the page that "shown"
    // still uses. Keeping that page a second time would raise the count above 2.
    for (int i = 0; i < 3; ++i) {
        Factory().UnloadGraphicDef(*Factory().GetGraphicDefByID(3));
        EXPECT_EQ(Load({3}), "other ");
    }
    const std::string pages = Factory().GetTextureManager().DescribeCache();
    EXPECT_NE(pages.find("Total Texture Count:2\n"), pages.npos) << pages;
}

}
