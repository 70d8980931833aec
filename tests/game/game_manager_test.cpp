#include "game/app/game_manager.h"

#include <gtest/gtest.h>

namespace game
{

TEST(GameManager, ShowsTheInterfaceInASizeThatSuitsTheScreen)
{
    const struct {
        base::Vector2 screen;
        float scale;
    } cases[] = {{{640, 360}, 0.5f}, {{1280, 720}, 1}, {{1919, 1079}, 1}, {{1920, 1080}, 1.5f}, {{2560, 1440}, 2},
        {{3200, 1800}, 2.5f}, {{3840, 2160}, 2.75f}, {{1600, 1200}, 1}, {{800, 600}, 0.625f}};
    for (const auto& [screen, scale] : cases)
        EXPECT_EQ(GameManager::ScaleFor(screen), scale) << screen.x << " x " << screen.y;
}

}
