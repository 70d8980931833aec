/*
 * Uses one attack twice and checks that the changed figure and the slowing of the monster last
 * through the repetition and are gone later.
 */
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Kesperah : HeroArena {
    Kesperah() : HeroArena("kesperah") { }
};

}

TEST_F(Kesperah, BurnsForAWhile)
{
    Monster& monster = Come({700, 500});
    const std::int32_t usual = hero.HeroGraphic();
    Strike(90901, 6);
    EXPECT_EQ(hero.HeroGraphic(), 4111);
    EXPECT_GT(monster.X(), 900) << "thrown back";
    EXPECT_TRUE(monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::IncludeParents));
    // The first change is still in force here, so `usual`, read before both uses, must be what
    // returns, and not 4111.
    Strike(90901, 6);
    EXPECT_EQ(hero.HeroGraphic(), 4111) << "again";
    Run(20);
    EXPECT_LT(monster.Health(), 1e9) << "she has shot at it";
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::IncludeParents));
    EXPECT_FALSE(hero.Attacking());
}
