/*
 * Shows the same banner twice; each time its words must rest by 0.95 seconds and it must be gone
 * by 1.45, so the first showing may leave nothing behind.
 */
#include "game/hud/topbar/area_complete.h"

#include "tests/game/battle/battle_world.h"

using namespace game;

TEST_F(BattleWorld, TheBannerOfADoneAreaStaysAsLongEachTime)
{
    const Ref<AreaComplete> banner = New<AreaComplete>();
    for (int time = 1; time <= 2; ++time) {
        SCOPED_TRACE(time);
        banner->Show(*root);
        Run(0.95, 0.05);
        EXPECT_TRUE(banner->HasParent());
        EXPECT_EQ(banner->GetAllChildren().back()->ScaleX(), 1) << "its words have come to rest";
        Run(0.5, 0.05);
        EXPECT_FALSE(banner->HasParent());
    }
}
