/*
 * Checks small helpers against values worked out by hand: a hash, two random number generators,
 * colours, vectors, curves and number conversions. These are pure calculations, so their tests
 * share nothing and can run in any order. The last three tests need surroundings: a window to
 * capture from, a drawable that is taken and given back, and a log file that receives the
 * profiler's lines.
 */
#include "base/log.h"
#include "engine/core/util/color_ext.h"
#include "engine/core/util/deterministic_rng.h"
#include "engine/core/util/mur_mur_hash3.h"
#include "engine/core/util/perf_profiler.h"
#include "engine/core/util/rndm.h"
#include "engine/core/util/tanks_utils.h"
#include "engine/display/pooled_drawable.h"
#include "engine/display/render_texture_free.h"
#include "platform/files/files.h"
#include "platform/graphics/texture_2d.h"
#include "tests/support/offscreen.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

#include <thread>

using namespace engine;
using testing::ElementsAre;

namespace
{

TEST(MurMurHash3, HashesAsPublished)
{
    // The first two rows differ only in the seed, which shows that the seed counts even when there
    // is no text to hash.
    const struct {
        const char* text;
        std::uint32_t seed;
        std::uint32_t hash;
    } cases[]
        = {{"", 0, 0}, {"", 1, 0x514E28B7}, {"test", 0x9747B28C, 0x704B81DC}, {"Hello, world!", 0x9747B28C, 0x24884CBA},
            {"The quick brown fox jumps over the lazy dog", 0x9747B28C, 0x2FA826CD}};
    for (const auto& [text, seed, hash] : cases)
        EXPECT_EQ(static_cast<std::uint32_t>(MurMurHash3::Hash(text, seed)), hash) << text;
}

TEST(RandomNumbers, RepeatForASeed)
{
    // A new generator acts as if it had been given seed 1: one step makes the state 1 * 16807, and
    // the number is that state divided by 2147483647, plus a tiny constant. The same first number
    // therefore comes back after SetSeed(1).
    Rndm random;
    EXPECT_EQ(random.random(), 16807 / 2147483647.0 + 2.33e-10);
    EXPECT_EQ(random.currentSeed(), 16807u);
    random.SetSeed(1);
    EXPECT_EQ(random.getDouble(10, 20), 10 + 10 * (16807 / 2147483647.0 + 2.33e-10));
    // The upper bound is excluded, so 1 and 7 give the faces of a die.
    for (int i = 0; i < 100; ++i) {
        const std::int32_t die = random.getInteger(1, 7);
        EXPECT_TRUE(die >= 1 && die <= 6) << die;
    }
    EXPECT_EQ(DeterministicRNG(0).Next(), 38);
    EXPECT_EQ(DeterministicRNG(0).NextDouble(), 38 / 32767.0);
}

TEST(ColorExt, TakesTheSmallerAndEasesIn)
{
    const base::Color a{1, 0, 0, 1}, b{0, 1, 0, 0.5f};
    // Each component is compared on its own, alpha included, so the result can be a colour that is
    // neither of the two.
    EXPECT_EQ(ColorExt::Min(a, b), (base::Color{0, 0, 0, 0.5f}));
    // The cube of 0.5 is 0.125, so red falls to 0.875, green rises to 0.125 and alpha goes an
    // eighth of the way from 1 to 0.5. These fractions are exact in binary, which permits an exact
    // comparison.
    EXPECT_EQ(ColorExt::InterpolateCubicEaseIn(a, b, 0.5f), (base::Color{0.875f, 0.125f, 0, 0.9375f}));
    // Progress is clamped to 0..1, so an overshoot ends on one of the two colours.
    EXPECT_EQ(ColorExt::InterpolateCubicEaseIn(a, b, 2), b);
    EXPECT_EQ(ColorExt::InterpolateCubicEaseIn(a, b, -1), a);
}

TEST(VectorD, HasALengthAndADirection)
{
    const VectorD v(3, 4);
    EXPECT_EQ(v.Normalized(), VectorD(0.6, 0.8));
    // A vector this short comes back as it is instead of being divided by a length close to zero.
    EXPECT_EQ(VectorD(1e-7, 0).Normalized(), VectorD(1e-7, 0));
    EXPECT_EQ(v * v, 25);
    EXPECT_EQ((v - base::Vector2{1, 1}) * 0.5, VectorD(1, 1.5));
    EXPECT_EQ(v.PerpLeft() + v.PerpRight(), VectorD());
    // The tolerance itself is excluded: a difference of exactly 0.5 counts as unequal, 0.4 as
    // equal.
    EXPECT_FALSE(VectorD(1, 1).Equals({1.5, 1}, 0.5));
    EXPECT_TRUE(VectorD(1, 1).Equals({1.4, 1}, 0.5));
}

TEST(TanksUtils, FollowsACurve)
{
    const VectorD row[] = {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}};
    std::vector<VectorD> points, normals;
    // The curve runs from the second point to the third; the outer two only shape it. Two steps
    // give the points at one half and at the end. The start is left out, so joined pieces don't
    // repeat a point.
    TanksUtils::GetCatmullRom(row[0], row[1], row[2], row[3], points, 2, &normals);
    EXPECT_THAT(points, ElementsAre(VectorD(1.5, 0), VectorD(2, 0)));
    EXPECT_THAT(normals, ElementsAre(VectorD(0, -1), VectorD(0, -1)));

    // Five points make a curve from x = 1 to x = 3. Offset 0 is the middle of a segment: segment 0
    // lies at 1.5 and segment 1 at 2.5, so going back 1 from segment 1 gives 1.5. Offsets and
    // segments beyond either end stop at that end.
    const struct {
        int segment;
        double offset, x;
    } cases[] = {{0, 0, 1.5}, {0, 0.25, 1.75}, {0, 1, 2.5}, {1, -1, 1.5}, {0, -0.25, 1.25}, {0, 99, 3}, {1, -99, 1},
        {7, 1, 3}, {-1, 1, 1}};
    for (const auto& [segment, offset, x] : cases) {
        const auto found = TanksUtils::FollowCurve(row, segment, offset);
        ASSERT_TRUE(found);
        EXPECT_NEAR(found->position.x, x, 0.011) << segment << " " << offset;
        EXPECT_NEAR(found->derivative.x, 1, 1e-9);
    }
    // A segment needs four points, so three give no result.
    EXPECT_FALSE(TanksUtils::FollowCurve(std::span(row, 3), 0, 1));
}

TEST(TanksUtils, ConvertsNumbers)
{
    // The larger root comes first; without a real root the result is empty.
    EXPECT_EQ(TanksUtils::SolveQuad(1, -3, 2), std::pair(2.0, 1.0));
    EXPECT_FALSE(TanksUtils::SolveQuad(1, 0, 1));
    EXPECT_EQ(TanksUtils::Round(2.5), 3);
    // Halves go up, towards positive infinity, and not away from zero.
    EXPECT_EQ(TanksUtils::Round(-2.5), -2);
    // Adding 0.5 to this number gives exactly 1 in double arithmetic, so a plain floor(x + 0.5)
    // would return 1.
    EXPECT_EQ(TanksUtils::Round(0.49999999999999994), 0);
    // The bytes are written lowest first; 1.0 is 3FF0000000000000 when read from the highest.
    EXPECT_EQ(TanksUtils::DtoH(1), "000000000000F03F");
    EXPECT_EQ(TanksUtils::ColorFromHex(0x80FF0000), (base::Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_DOUBLE_EQ(TanksUtils::D2R(TanksUtils::R2D(1.25)), 1.25);
}

TEST(RenderTextureFree, CapturesTheScreen)
{
    OpenOffscreenWindow(40, 30);
    const auto camera = base::New<platform::Camera2D>();
    camera->background = {1, 0, 0, 1};
    camera->Render();
    // The margins are added to the size, 4 + 2 by 4 + 1. Columns 0 and 1 stay transparent and the
    // captured red begins at column 2.
    const auto zone = RenderTextureFree::Capture({10, 10, 4, 4}, 2, 1);
    EXPECT_EQ(zone->Width(), 6);
    EXPECT_EQ(zone->Height(), 5);
    EXPECT_EQ(zone->GetPixel(1, 1).a, 0);
    EXPECT_EQ(zone->GetPixel(2, 1), (base::Color{1, 0, 0, 1}));
    EXPECT_EQ(RenderTextureFree::Capture()->GetPixel(39, 29), (base::Color{1, 0, 0, 1}));
}

TEST(PooledDrawable, WaitsOffScreen)
{
    const auto node = base::New<PooledDrawable>();
    // Releasing a node that isn't in use must not move it; only the release after Use() sends it
    // away.
    node->Release();
    EXPECT_EQ(node->X(), 0);
    node->Use();
    node->Release();
    EXPECT_FALSE(node->InUse);
    EXPECT_EQ(node->Position(), (base::Vector2{-1000, -1000}));
}

TEST(PerfProfiler, TellsHowLongItTook)
{
    const TemporaryFolder folder;
    const std::string path = folder.Path() + "/log";
    PerfProfiler profiler("sleep", 3);
    base::Log::WriteToFile(path);
    // Nothing has been measured yet, so this line has to show zeros and not fail on an empty
    // history.
    profiler.LogStatistics();
    profiler.Start();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    profiler.Stop();
    profiler.LogStatistics();
    base::Log::WriteToFile("");
    // The whole file has to match, so a surplus line would fail too. The second line needs numbers
    // without a leading zero, which the sleep of two milliseconds ensures even if fractions are
    // cut off.
    EXPECT_THAT(platform::ReadFile(path).value_or(""),
        testing::MatchesRegex(
            "PerfProfiler: sleep -> .avg:0ms..min:0ms..max:0ms..len:3.\n"
            "PerfProfiler: sleep -> .avg:[1-9][0-9]*ms..min:[1-9][0-9]*ms..max:[1-9][0-9]*ms..len:3.\n"));
}

}
