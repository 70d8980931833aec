/*
 * Writes a file of cached clips by hand, loads it and compares the sequences made of it. Frames
 * without a picture are left out, and rectangles are turned from pixels counted from the top into
 * shares of the texture counted from the bottom. The file consists of records that begin with a
 * number for their kind, and clips may refer to a picture that follows them.
 */
#include "engine/display/assets/cached_clip_loader.h"
#include "engine/display/graphic_factory.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"

namespace engine
{

namespace
{

// Begins a movie clip without layers: fields that aren't used, then the number of frames.
FileWriter& BeginClip(FileWriter& to, std::int32_t frames)
{
    for (int i = 0; i < 5; ++i)
        to.Add(0.5);
    return to.Ints({7}).Add(std::uint8_t(1)).Ints({7, frames, 0});
}

// A byte says whether a centre follows; an empty list writes none. The picture -1 stands for
// nothing to show and has no rectangle after it.
FileWriter& AddFrame(FileWriter& to, std::initializer_list<double> center, std::int32_t picture)
{
    to.Add(std::uint8_t(center.size() > 0));
    for (const double value : center)
        to.Add(value);
    to.Ints({picture});
    if (picture != -1)
        for (const double value : {10.0, 20.0, 30.0, 40.0})
            to.Add(value);
    return to;
}

}

TEST_F(DisplayScene, CachedClipsHaveTheFramesThatShowSomething)
{
    FileWriter moving, byFrame, file;
    moving.Ints({1});
    BeginClip(moving, 3);
    AddFrame(moving, {5.5, -2}, 0);
    AddFrame(moving, {1, 1}, -1);
    AddFrame(moving, {}, 0);
    byFrame.Ints({0, 3, 1, 99});
    AddFrame(BeginClip(byFrame, 1), {}, 0);
    byFrame.Ints({0, 1, 99});
    AddFrame(BeginClip(byFrame, 1), {}, -1);
    // The pictures may come last. Names count characters.
    file.Ints({0}).Add(std::int16_t(8)).data += "Glühwurm";
    file.Text(moving.data).Ints({5}); // something unknown
    file.Ints({0}).Text<std::int16_t>("steps").Text(byFrame.data);
    file.Ints({1}).Text(platform::Picture{100, 200, std::vector<base::Color32>(20000)}.ToPng());
    base::New<CachedClipLoader>()->LoadFromBytes("clips", file.data);

    const auto& sequences = GraphicFactory::Instance().GetGraphicDefByName("Glühwurm")->Sequences;
    ASSERT_EQ(sequences.size(), 1u);
    const SpriteSequenceDef& frames = *sequences[0];
    // The second of the three frames has no picture and is dropped.
    ASSERT_EQ(frames.Length, 2);
    // The centre is stored negated, and a frame without one gets zero.
    EXPECT_EQ(frames.CenterPoints, (std::vector<base::Vector2>{{-5.5f, 2}, {0, 0}}));
    // In the picture of 100 by 200, y is 1 - 20 / 200 = 0.9. The pixel rectangle begins at 200 -
    // 20 - 40 = 140.
    EXPECT_EQ(frames.Rects[0], (base::Rect{0.1f, 0.9f, 0.3f, 0.2f}));
    EXPECT_EQ(frames.PixelRects[0], (base::Rect{10, 140, 30, 40}));
    const GraphicDef& steps = *GraphicFactory::Instance().GetGraphicDefByName("steps");
    ASSERT_EQ(steps.Sequences.size(), 2u);
    EXPECT_EQ(steps.Sequences[0]->Length, 1);
    // A sequence in which nothing is shown stays, empty, so the ones after it would keep their
    // numbers.
    EXPECT_EQ(steps.Sequences[1]->Length, 0);
}

}
