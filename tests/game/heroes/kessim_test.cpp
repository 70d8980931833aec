/*
 * Drops a fist in a watched and an unwatched game, and checks when it lands and whom it hurts.
 */
#include "game/battle/formation/formation_slot.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t fist = 92710;

struct Kessim : HeroArena, testing::WithParamInterface<bool> {
    Kessim() : HeroArena("kessim", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }
};

}

TEST_P(Kessim, DropsAFistOnAll)
{
    Monster& first = Come({900, 450});
    const auto dealt = [](const Monster& monster) { return double(1e9 - monster.Health()); };
    const double damage = double(Damage(fist));
    Strike(fist, 2);
    // Comes 2 seconds after the start. Nothing is lost at 2.7 seconds and all of it at 3.7, so the
    // landing lies between.
    Monster& late = Come({1000, 500});
    Run(0.7);
    EXPECT_EQ(dealt(first), 0) << "it falls";
    Run(1);
    EXPECT_NEAR(dealt(first), damage, 1);
    EXPECT_NEAR(dealt(late), damage, 1) << "it came in time";
    Run(1.5);
    EXPECT_TRUE(hero.Attacking());
    Run(5);
    EXPECT_FALSE(hero.Attacking());

    // 2.7 seconds is the moment at which the first use was still harmless.
    Strike(fist, 2.7);
    Place().Init(nullptr);
    Run(3);
    EXPECT_NEAR(dealt(first), damage, 1) << "he has left before it landed";
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, Kessim, testing::Bool());
