/*
 * Tests two attacks that remove monsters from the area instead of damaging them to death, each
 * both watched and unwatched. The first takes a few and has to spare a boss; the second is run in
 * long time steps and has to clear the area.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Belizzra : HeroArena, testing::WithParamInterface<bool> {
    Belizzra() : HeroArena("belizzra", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }
};

}

TEST_P(Belizzra, TakesTheNearestAway)
{
    const Monster& boss = Come({600, 400}, 1e9, true);
    // Weak references, because a monster that was taken may be gone; an empty one counts as taken
    // below.
    std::vector<Weak<Monster>> monsters;
    for (std::int32_t i = 0; i < 5; ++i)
        monsters.push_back(&Come({700 + 100 * float(i), 500}));
    const std::int32_t killed = GetArea().MonstersKilledThisArea();
    Strike(92740, 1);
    EXPECT_GT(Place().HeroGraphic().X(), Place().SlotBasePosition().x + 100);
    EXPECT_EQ(GetArea().ActiveMonsters().size(), 6u);
    Run(5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().X(), Place().SlotBasePosition().x);
    EXPECT_TRUE(boss.IsAlive());
    // Those at 700, 800 and 900 are taken, while those at 1000 and 1100 stay. The boss at 600
    // stands ahead of them and is passed over.
    for (std::size_t i = 0; i < monsters.size(); ++i)
        EXPECT_EQ(monsters[i] && monsters[i]->Active(), i >= 3) << i;
    // Being taken away doesn't count as a kill.
    EXPECT_EQ(GetArea().MonstersKilledThisArea(), killed);
}

// In a catch-up, too, where more than one is due in each pass.
TEST_P(Belizzra, TakesAsManyInLongPasses)
{
    for (std::int32_t i = 0; i < 12; ++i)
        Come({600 + 50 * float(i), 500});
    Strike(92741, 0.1);
    // Five seconds in passes of 0.2, which must be enough for all twelve.
    Run(5, 0.2);
    EXPECT_TRUE(GetArea().ActiveMonsters().empty());
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, Belizzra, testing::Bool());
