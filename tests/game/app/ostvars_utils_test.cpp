/*
 * Pins how effect texts are split at their commas, and which icon an amount of gold gets.
 */
#include "game/app/ostvars_utils.h"

using namespace game;
using game::OstvarsUtils::EffectParam;

TEST(OstvarsUtils, ReadsEffectTexts)
{
    EXPECT_EQ(OstvarsUtils::EffectKey("global_dps_multiplier_mult,100"), "global_dps_multiplier_mult");
    EXPECT_EQ(OstvarsUtils::EffectKey("taunt"), "taunt");
    // Parameters count from 0 after the key. "many" is no number and index 3 is past the end, so
    // both give the fallback.
    EXPECT_EQ(EffectParam("damage,5,many,7", 0, 1), 5);
    EXPECT_EQ(EffectParam("damage,5,many,7", 1, 1), 1);
    EXPECT_EQ(EffectParam("damage,5,many,7", 3, 1), 1);
    EXPECT_EQ(EffectParam("damage,1e20", 0, Quad(0)), Quad(1e20));
}

TEST(OstvarsUtils, PicksMoreGoldForMore)
{
    // Exactly 1000 still has the lower icon; 1001 has the next.
    const std::pair<double, std::int32_t> cases[]{{0, 1260}, {1000, 1260}, {1001, 1261}, {2e8, 1263}, {1e15, 1265}};
    for (const auto& [gold, icon] : cases)
        EXPECT_EQ(OstvarsUtils::GetGoldIconId(gold), icon) << gold;
}
