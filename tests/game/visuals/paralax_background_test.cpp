/*
 * Checks the scrolling scenery behind a battle: pausing by key, layers that scroll without gaps, a
 * fixed picture, and regions that move with the ground. Each test gets a fresh background that
 * belongs to no battle controller. Time passes only where a test calls Update on the scenery or on
 * one of its layers, so distances follow directly from speed times seconds.
 */
#include "game/visuals/background/paralax_background.h"

#include "game/defs/battle/background_def.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/scrolling_background_layer.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

class Scenery : public BattleWorld
{
protected:
    const Ref<ParalaxBackground> scenery = New<ParalaxBackground>(nullptr);
};

TEST_F(Scenery, StandsStillWhileAnybodyWantsIt)
{
    scenery->Pause("a"_sym);
    // Pauses are a set of keys and not a count: "a" is paused twice here, yet one Resume below
    // releases it.
    scenery->Pause("a"_sym);
    scenery->Pause("b"_sym);
    EXPECT_EQ(scenery->Speed(), 0);
    // Resuming a key that holds no pause must neither fail nor release the others.
    scenery->Resume("never paused"_sym);
    scenery->Resume("a"_sym);
    EXPECT_TRUE(scenery->Paused());
    scenery->Resume("b"_sym);
    EXPECT_EQ(scenery->Speed(), 30);

    scenery->Pause("a"_sym);
    scenery->SetSpeed(50); // by somebody else, meanwhile
    // Ending the pauses must not bring back the 30 from before them, as the speed was set to 50 in
    // between.
    scenery->ClearAllPauses();
    EXPECT_EQ(scenery->Speed(), 50);
}

TEST_F(Scenery, SeveralOfAKindHoldItEachForItself)
{
    const Symbol first = scenery->NewPauseKey(), second = scenery->NewPauseKey();
    EXPECT_NE(first, second);
    std::set<std::string> names;
    // Keys have to be taken from a limited stock and used again, so 1000 requests may yield fewer
    // than 100 different names.
    for (std::int32_t i = 0; i < 1000; ++i)
        names.emplace(scenery->NewPauseKey().Text());
    EXPECT_LT(names.size(), 100) << "names stay in memory for good";
}

TEST_F(Scenery, NeverEnds)
{
    ScrollingBackgroundLayer& layer = scenery->CenterLayer();
    for (const std::int32_t width : {1920, 3840, 5760}) {
        scenery->SetVisibleWidth(width); // also in the middle of the way
        // 2000 steps of half a second are long enough for chunks to leave on one side and be
        // needed again on the other, at each width.
        for (std::int32_t i = 0; i < 2000; ++i) {
            layer.Update(0.5f);
            for (const float x : {0.0f, 960.0f, float(width)})
                ASSERT_TRUE(layer.GetBackgroundChunkHolderAt({x, 0})) << "at " << x << " after " << i;
        }
    }
}

TEST_F(Scenery, SomeLayersDriftWhileItStandsStill)
{
    const auto def = New<BackgroundDef>();
    def->NearGraphicID = def->MidGraphicID = def->FarGraphicID = def->ForeGraphicID = 0;
    // The near layer keeps at least half of the usual speed of 30, which gives the 15 below, while
    // the middle layer has no such minimum and stops.
    def->MinNearParallaxSpeed = 0.5f;
    scenery->InitBackground(*def);
    scenery->Pause("a"_sym);
    EXPECT_EQ(scenery->CenterLayer().Speed, 15);
    EXPECT_EQ(scenery->MidLayer().Speed, 0);
}

// A wide screen shows the right end of the picture, also when it loads late or anew, as after snow.
TEST_F(Scenery, FixedOneStaysWhereItIsWhenItLoads)
{
    UseDemoContent();
    const auto def = New<BackgroundDef>();
    def->NearGraphicID = 20801;
    def->IsFixed = true;
    scenery->InitBackground(*def);
    scenery->SetVisibleWidth(2560);
    ScrollingBackgroundLayer& layer = scenery->CenterLayer();
    // The left edge is negative or positive so that the chunk's right edge falls on 2560.
    const float place = 2560 - ScrollingBackgroundLayer::ChunkWidth;
    EXPECT_EQ(layer.GetStaticBackgroundChunk()->X(), place);
    std::int32_t loaded = 0;
    const ScrollingBackgroundLayer::Processor count
        = Bind(scenery.Get(), [&](ScrollingBackgroundLayer&, engine::Drawable&) { ++loaded; });
    // The picture is there already, so the processor runs at once for its drawables, and neither
    // adding nor removing it may shift the chunk.
    layer.AddBackgroundPreprocessor(count);
    EXPECT_EQ(loaded, 3);
    layer.RemoveBackgroundPreprocessor(count);
    EXPECT_EQ(layer.GetStaticBackgroundChunk()->X(), place);
}

TEST_F(Scenery, RegionsRideOnTheGround)
{
    const auto region = New<BackgroundEffectRegion>();
    region->Def->Region = {0, 0, 64, 1200};
    region->Def->Duration = 5;
    scenery->AddEffectRegion({100, 300}, region, false);
    EXPECT_EQ(scenery->GetRegionsAtLocation({101, 301}).size(), 1);
    EXPECT_TRUE(scenery->GetRegionsAtLocation({100, 301}).empty());
    // The region spans x from 100 to 164. A move from 170 to 160 gets past its right edge, one
    // from 170 to 164 only touches it.
    EXPECT_EQ(scenery->GetCrossedRegions(170, 160).size(), 1);
    EXPECT_TRUE(scenery->GetCrossedRegions(170, 164).empty()) << "on its edge isn't inside";
    scenery->Update(1); // 30 units to the left
    // The region now begins at 70, so 71 is just inside.
    EXPECT_EQ(scenery->GetRegionsAtLocation({71, 301}).size(), 1);
    scenery->Update(4);
    // At 30 a second it would span -50 to 14 by now and still cover 0, so only its duration of 5
    // can have removed it.
    EXPECT_TRUE(scenery->GetRegionsAtLocation({0, 301}).empty()) << "its time is over";
    EXPECT_FALSE(region->Active());
}
