#include "game/hud/bottombar/hero_box_level_up_button.h"

#include "game/rules/game_rules.h"

#include <gtest/gtest.h>

using namespace game;

TEST(LevelUpButton, OffersAsManyLevelsAsTheGoldPaysFor)
{
    const auto rules = New<GameRules>();
    const auto cost
        = [](std::int32_t levels) { return Quad(std::round(1000 * (std::pow(1.1, levels) - 1))); }; // 100, 110, 121 …
    struct Case {
        std::int32_t asked;
        double gold;
        std::int32_t offered;
    };
    for (const Case& one : std::initializer_list<Case>{{25, 1000, 7}, {5, 1000, 5}, {1, 99, 0}, {1, 100, 1},
             {100, 1e9, 100}, {100, 209, 1}, {100, 211, 2}, {0, 1000, 0}, {-100, 1000, 0}})
        EXPECT_EQ(HeroBoxLevelUpButton::GetMaxAmountOfLevels(*rules, one.asked, one.gold, cost), one.offered)
            << one.asked << " for " << one.gold;
}
