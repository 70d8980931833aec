/*
 * Checks how area, background and distraction records become values, and which source wins when
 * several could supply one. A level's own properties go before the area's, and the area's go
 * before those of its background. The test with backgrounds loads them into the shared data set
 * first, since the area refers to them by id.
 */
#include "game/defs/battle/area_def.h"

#include "game/defs/battle/background_def.h"
#include "game/defs/battle/distraction_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(AreaDef, ALevelHasItsOwnWeather)
{
    const auto area = Read<AreaDef>(R"({"waves": [[1, 2], [], [3]], "properties": {"weather": "fog", "time": "Night",
        "level_specific_properties": {"5": {"weather": "rain", "max_spawns": 6, "time": "night"}}}})");
    // The empty wave in the middle is dropped, so the third wave becomes the second group of
    // bosses.
    EXPECT_THAT(area->Bosses, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
    // The fourth level is derived from the fifth, not from the area. It must show none of the
    // rain, the spawn limit or the night of level 5, so ForLevel has to start again from the
    // area's own values.
    const auto fifth = area->ForLevel(5), fourth = fifth->ForLevel(4);
    EXPECT_EQ(fifth->Weather, WeatherType::Rain);
    EXPECT_EQ(fifth->MaxSpawns, 6);
    EXPECT_EQ(fifth->TimeOfDay, TimeOfDayType::Night);
    EXPECT_TRUE(fifth->HasTag("rain"_sym) && !fifth->HasTag("fog"_sym));
    EXPECT_EQ(fourth->Weather, WeatherType::Fog);
    EXPECT_EQ(fourth->MaxSpawns, 4);
    // The area writes its time with a capital letter, which isn't recognised and leaves Day; the
    // lower-case "night" of level 5 is.
    EXPECT_EQ(fourth->TimeOfDay, TimeOfDayType::Day);
    EXPECT_TRUE(fourth->HasTag("fog"_sym) && !fourth->HasTag("rain"_sym));
    EXPECT_TRUE(area->FlagLastBossWaveAsBosses);
    EXPECT_FALSE(Read<AreaDef>(R"({"properties": {"static_monsters": {"door": {}}}})")->FlagLastBossWaveAsBosses);
}

TEST(AreaDef, TakesFromItsBackgroundWhatItDoesNotSay)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({"background_defines": [
        {"id": 8, "properties": {"spawn_area_start": 0.2, "spawn_area_end": 0.7, "is_fixed": true, "area_tags": ["wood"]}}, {"id": 9}]})")
                                                .value(),
        false);
    const auto area = Read<AreaDef>(R"({"background_id": 8, "properties": {"spawn_area_start": 0.4,
        "extra_background": {"background_id": 9, "max_alpha": 0.5}}})");
    EXPECT_FLOAT_EQ(area->SpawnAreaStart(), 0.4f);
    EXPECT_FLOAT_EQ(area->SpawnAreaEnd(), 0.7f);
    EXPECT_TRUE(area->IsFixed() && area->HasTag("wood"_sym));
    EXPECT_FLOAT_EQ(area->ForLevel(1)->BackgroundOverlayDef()->MaxOverlayAlpha, 0.5f);
    // The overlay's 0.5 belongs to this area alone, and the shared background 9 keeps its alpha of
    // 1.
    EXPECT_FLOAT_EQ(OstvarsGameDataSet::Instance().GetBackgroundDefByID(9)->MaxOverlayAlpha, 1);
}

TEST(DistractionDef, DrawsSpeedsTimesAndRewards)
{
    const auto bird = Read<DistractionDef>(R"({"properties": {"min_spawn_time": 5, "max_spawn_time": 6, "stop_time": 75,
        "chance_of_spawning": 100}, "rewards": [{"odds": 0}, {"reward": "gold_multiple", "odds": 3, "min": 1, "max": 3}]})");
    // The upper bound is left out, so a time from 5 up to 6 is 5. GetRandomInt below does the
    // same: from 1 to 3, a roll of 0.99 gives 2.
    EXPECT_EQ(bird->GetNextSpawnTime(), 5);
    EXPECT_TRUE(bird->ShouldSpawn());
    EXPECT_EQ(bird->GetSpeed(0.5, 0, 0), 525);
    EXPECT_EQ(bird->GetSpeed(0, 0.5f, 0), 525);
    EXPECT_FLOAT_EQ(bird->AdditionalProperties.StopTime, 0.75f);
    // The first reward has odds of 0 and can't be drawn, which makes the gold certain despite the
    // random choice.
    const DistractionReward reward = bird->GetReward();
    EXPECT_EQ(reward.RewardType, DistractionRewardType::Gold);
    EXPECT_EQ(reward.GetRandomGooberAmount(0.5), 7);
    EXPECT_EQ(reward.GetRandomGooberAmount(0.95), 11);
    EXPECT_EQ(reward.GetRandomInt(0.99), 2);
    EXPECT_EQ(DistractionDef::GetReward({}).Odds, 0);
}

}
