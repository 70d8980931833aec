// Graphic files come from the network. Here each kind is damaged at random, loaded, and shown as far as it loads; the
// sanitizers see what goes wrong. OSTVARS_FUZZ_SECONDS=600 looks for longer and from another beginning.
#include "base/log.h"
#include "base/random.h"
#include "engine/display/assets/animation_pieces_loader.h"
#include "engine/display/assets/animation_set_loader.h"
#include "engine/display/assets/cached_clip_loader.h"
#include "engine/display/assets/scene_loader.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "engine/display/graphic_factory.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"

#include <chrono>

namespace engine
{

using base::New;

namespace
{

// It is 8 by 8 because the files below state that size and cut their pieces from it.
std::string Picture()
{
    return platform::Picture{8, 8, std::vector<base::Color32>(64)}.ToPng();
}

// The byte 1 says that a pose follows. A frame without one is a single 0, as at the end of Set().
void AddPose(FileWriter& to, int depth)
{
    to.Add(std::uint8_t(1)).Ints({depth});
    for (const double value : {0.1, 1.0, -1.0, 2.0, 3.0})
        to.Add(value);
}

// Writes two sequences, of one and of three frames, with two pieces each. The poses are grouped by
// piece: first those of one piece for the frames in turn, then those of the next. Skeleton() and
// Pieces() share this part of the format.
void AddCharacter(FileWriter& to)
{
    to.Ints({2}); // sequences
    for (const int frames : {1, 3}) {
        to.Ints({frames, 2});
        for (const int piece : {0, 1}) {
            // The two pieces are the left and the right half of the picture, each 4 wide and 8
            // high.
            to.Ints({0, piece * 4, 0, 4, 8, 2, 1});
            for (int i = 0; i < frames; ++i)
                AddPose(to, i * 3 - piece);
        }
    }
}

std::string Sheet()
{
    FileWriter file;
    file.Ints({-1, 2, 1, 8, 8}).Text(Picture()).Ints({2});
    for (const char* name : {"sheet_a", "sheet_b"}) {
        file.Text(name).Add(std::uint8_t(1)).Add(std::uint8_t(0)).Ints({16, 16, 2});
        for (const int frames : {1, 2}) {
            file.Ints({frames});
            for (int i = 0; i < frames; ++i)
                file.Ints({0}).Floats({float(i * 4), 0, 4, 8, 1, 1});
        }
    }
    // Makes a font of "sheet_a", with one code point for the one frame of its first sequence, so
    // that damage reaches the font data as well.
    file.Text(R"({"sheet_a": {"line_height": 3, "codepoints": [1], "advances": [2]}})");
    return file.data;
}

std::string Skeleton()
{
    FileWriter file;
    file.Ints({8, 8, 1}).Text(Picture()).Ints({1}).Text<std::int16_t>("puppet");
    AddCharacter(file);
    return file.data;
}

std::string Set()
{
    FileWriter file;
    // "drill" and "Idle" have to be the names that Show() announces in its graphic "moves", and
    // "head" is also a part in Pieces().
    file.Ints({2, 1}).Text<std::int16_t>("drill").Text<std::int16_t>("Idle").Ints({2, 1}).Text<std::int16_t>("head");
    AddPose(file, 1);
    file.Add(std::uint8_t(0));
    return file.data;
}

std::string Pieces()
{
    FileWriter file;
    file.Ints({3, 8, 8, 1}).Text(Picture()).Ints({1}).Text<std::int16_t>("parts").Ints({2});
    file.Text<std::int16_t>("head").Add(std::uint8_t(0)).Ints({0, 0, 0, 4, 8, 2, 1});
    // After the byte 1 a part has sequences of its own, where "head" with its 0 is a single piece.
    file.Text<std::int16_t>("arm").Add(std::uint8_t(1));
    AddCharacter(file);
    return file.data;
}

std::string Clips()
{
    // The clip is written separately because the file states its length in front of it.
    FileWriter clip;
    clip.Ints({0, 2, 1, 0});
    for (int i = 0; i < 5; ++i)
        clip.Add(0.0);
    clip.Ints({0}).Add(std::uint8_t(0)).Ints({0, 2, 1}).Text<std::int16_t>("layer").Ints({1, 0});
    for (int i = 0; i < 6; ++i)
        clip.Add(1.0);
    clip.Add(std::uint8_t(1)).Add(1.0).Add(2.0).Ints({0});
    for (const double value : {0.0, 0.0, 8.0, 8.0})
        clip.Add(value);
    clip.Add(std::uint8_t(0)).Ints({-1, 0});
    FileWriter file;
    file.Ints({1}).Text(Picture()).Ints({0}).Text<std::int16_t>("clip").Text(clip.data);
    return file.data;
}

std::string Scene()
{
    FileWriter file;
    file.Text("room").Ints({2});
    // One node shows a graphic of the sheet and one the skeleton; both files are packed into the
    // scene behind the nodes.
    for (const int kind : {1, 3}) {
        file.Ints({kind}).Text(kind == 1 ? "sheet_a" : "puppet").Ints({30, 40});
        for (const double value : {2.0, 1.0, 15.0})
            file.Add(value);
    }
    file.Text(base::Deflate(base::AsBytes(Skeleton()))).Text(Sheet());
    return file.data;
}

// A few changes: other numbers, other bytes, something cut out or put in twice.
std::string Damaged(std::string file, base::SeededRandom& random)
{
    // Numbers at the edges of what a count, size or index can hold, which random bytes would
    // seldom hit.
    constexpr std::int32_t numbers[]{0, 1, 2, -1, -2, 7, 255, 256, 32767, 65536, 1 << 24, INT32_MAX, INT32_MIN};
    // One to four changes, as the upper end is left out. Cutting makes the file shorter, so its
    // size is checked before each change; with more than 8 bytes there is always a place for four.
    for (std::int32_t changes = random.Next(1, 5); changes > 0 && file.size() > 8; --changes) {
        const auto at = std::size_t(random.Next(0, std::int32_t(file.size()) - 4));
        const auto length = std::min(std::size_t(random.Next(1, 40)), file.size() - at);
        // Of six equally likely cases three write a number, and one each changes a byte, cuts a
        // piece out or doubles it.
        switch (random.Next(0, 6)) {
        case 0:
            file[at] = char(random.Next(0, 256));
            break;
        case 1:
        case 2:
        case 3: {
            const std::int32_t number = numbers[random.Next(0, std::int32_t(std::size(numbers)))];
            file.replace(at, 4, reinterpret_cast<const char*>(&number), 4);
            break;
        }
        case 4:
            file.erase(at, length);
            break;
        default:
            file.insert(at, file.substr(at, length));
        }
    }
    return file;
}

}

class BrokenFiles : public DisplayScene
{
protected:
    // Loads the good file first, which must succeed, and then damaged ones, of which it only
    // counts how many load. Without OSTVARS_FUZZ_SECONDS there are 250 files from a fixed seed, so
    // a failure comes again in the next run.
    template <class Loader>
    void Try(std::string_view kind, const std::string& good, bool compressed)
    {
        const char* wanted = std::getenv("OSTVARS_FUZZ_SECONDS");
        const auto start = std::chrono::steady_clock::now();
        // The six kinds in DoNoHarm share the time: 600 seconds leave 100 for each. It is a lower
        // bound beside the 250 files, which are tried even if they take longer.
        const std::chrono::duration<double> limit(wanted ? std::atof(wanted) / 6 : 0);
        base::SeededRandom random(wanted ? std::int32_t(start.time_since_epoch().count()) : 7);
        std::int32_t loaded = 0, tried = 0;
        for (; tried < 250 || std::chrono::steady_clock::now() - start < limit; ++tried) {
            const std::string file = tried == 0 ? good : Damaged(good, random);
            // Written before loading, and over the file before it, so after a crash the last one
            // is the cause. It is kept uncompressed.
            KeepInput(kind, file);
            // The damage is done before compressing, so that it reaches the loader's own reading
            // instead of ending in the decompression.
            loaded += Show<Loader>(compressed ? base::Deflate(base::AsBytes(file)) : file);
            if (tried == 0) {
                EXPECT_EQ(loaded, 1) << kind << ": the whole file";
            }
        }
        if (wanted)
            std::printf("%s: %d files, %d loaded\n", std::string(kind).c_str(), tried, loaded);
    }

private:
    // So that a crash leaves its cause behind.
    static void KeepInput(std::string_view kind, const std::string& file)
    {
        const char* folder = std::getenv("OSTVARS_FUZZ_FOLDER");
        if (!folder)
            return;
        std::FILE* kept = std::fopen((std::string(folder) + "/" + std::string(kind)).c_str(), "wb");
        std::fwrite(file.data(), 1, file.size(), kept);
        std::fclose(kept);
    }

    template <class Loader>
    bool Show(std::string file)
    {
        // A new factory for each file, or graphics of earlier files would be found and shown
        // again.
        GraphicFactory::Install(New<GraphicFactory>());
        GraphicFactory& factory = GraphicFactory::Instance();
        // Announces the animations of the avatar "drill", which the graphics below are given as
        // theirs, so that sets and pieces are put to use together.
        const auto set = New<GraphicDef>();
        set->SetName("moves");
        set->Type = GraphicDef::ExportType::AnimationSet;
        set->AvatarAnimationInfo = *base::Json::Parse(R"([{"avatar": "drill", "animations": ["Idle"]}])");
        factory.AddGraphicDef(set);
        factory.ProcessGraphicDefAnimationSets(*set);
        set->SetLoaded(); // or its movements would be asked for in the network

        // Static, so that the callback can reach it without a capture. It starts as NotFound,
        // which the check below doesn't accept, so a loader that never reports its end is noticed
        // too.
        static GraphicLoadResult result;
        result = GraphicLoadResult::NotFound;
        const auto loader = New<Loader>();
        loader->OnComplete = [](GraphicLoader&, GraphicLoadResult is) { result = is; };
        loader->LoadFromBytes("file", std::move(file));
        EXPECT_TRUE(result == GraphicLoadResult::DataError || result == GraphicLoadResult::Success);
        // A damaged file may still have brought some graphics, so this goes by what is loaded and
        // not by the result.
        for (GraphicDef* graphic : factory.AllGraphics()) {
            if (!graphic->IsLoaded())
                continue;
            graphic->AvatarName = "drill";
            const auto node = New<Drawable>(graphic);
            root->addChild(node);
            // The good files have two sequences in most graphics; a damaged one may have fewer,
            // and choosing one that is missing has to be harmless.
            for (const std::int32_t sequence : {1, 0}) {
                node->SetSequence(sequence);
                node->gotoAndPlay(-1);
                Pass(0.04f);
            }
            node->GetBounds();
            root->GetTopDrawableUnderCoord(2, 2);
            node->Destroy();
        }
        // Unloading and freeing belong to the test, as wrong data may come to light only there.
        factory.UpdateUnreferencedGraphics(200);
        base::Object::Sweep();
        base::Log::TakeWarnings({""}); // all, whatever is broken
        return result == GraphicLoadResult::Success;
    }
};

TEST_F(BrokenFiles, DoNoHarm)
{
    base::Log::SetLevel(base::Log::Level(4)); // thousands of complaints
    // The last argument says whether the loader expects its file deflated.
    Try<SpriteSheetLoader>("sheet", Sheet(), false);
    Try<SkeletalAnimationLoader>("skeleton", Skeleton(), true);
    Try<AnimationSetLoader>("set", Set(), true);
    Try<AnimationPiecesLoader>("pieces", Pieces(), true);
    Try<CachedClipLoader>("clips", Clips(), false);
    Try<SceneLoader>("scene", Scene(), false);
    // The level holds for the whole program, so later tests would miss their messages.
    base::Log::SetLevel(base::Log::Level::Info);
}

// Each is packed in a few kB or describes a great many things with a few bytes each.
TEST_F(BrokenFiles, SmallFilesTakeLittleMemory)
{
    const auto refuses = [](GraphicLoader& loader, const std::string& file) {
        static GraphicLoadResult result;
        // Starts as Success, so that a loader which doesn't report counts as not having refused.
        result = GraphicLoadResult::Success;
        loader.OnComplete = [](GraphicLoader&, GraphicLoadResult is) { result = is; };
        loader.LoadFromBytes("file", file);
        return result == GraphicLoadResult::DataError;
    };
    const auto packed = [](const FileWriter& file) { return base::Deflate(base::AsBytes(file.data)); };

    FileWriter frames;
    // One sequence of 60,000 frames with 60 pieces: 3.6 million frames of one zero byte each,
    // which deflate to very little.
    frames.Ints({8, 8, 1}).Text(Picture()).Ints({1}).Text<std::int16_t>("x").Ints({1, 60'000, 60});
    for (int piece = 0; piece < 60; ++piece)
        frames.Ints({0, 0, 0, 4, 8, 2, 1}).data.append(60'000, '\0');
    EXPECT_TRUE(refuses(*New<SkeletalAnimationLoader>(), packed(frames)));

    FileWriter pieces;
    pieces.Ints({3, 8, 8, 1}).Text(Picture()).Ints({1}).Text<std::int16_t>("x").Ints({2'000'000});
    pieces.data.append(2'000'000 * 7, '\0');
    EXPECT_TRUE(refuses(*New<AnimationPiecesLoader>(), packed(pieces)));

    FileWriter graphics;
    // No pages, but a million graphics with eight zero bytes for each.
    graphics.Ints({0, 1'000'000}).data.append(8'000'000, '\0');
    EXPECT_TRUE(refuses(*New<SpriteSheetLoader>(), graphics.data));

    // At 4 bytes a pixel such a page takes 72 MiB once unpacked, and the two below 144 MiB, while
    // a picture of one colour is a small PNG.
    const std::string large = platform::Picture{4096, 4608, std::vector<base::Color32>(4096 * 4608)}.ToPng();
    FileWriter pages;
    pages.Ints({2, 4096, 4608}).Text(large).Ints({4096, 4608}).Text(large).Ints({0});
    EXPECT_TRUE(refuses(*New<SpriteSheetLoader>(), pages.data));
    base::Log::TakeWarnings({"Loading Failed"});
}

}
