/*
 * Tests healing that goes to the weakest hero and stays with him for a while, and a spit whose
 * pool hurts whoever stands in it.
 */
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vostrag : HeroArena {
    Vostrag() : HeroArena("vostrag") { }
};

}

TEST_F(Vostrag, HealsTheWeakestForAWhile)
{
    Hero &weak = GetHero(1002), &weaker = GetHero(1003);
    const double max = weak.MaxHealth();
    const Ref<Effect> effect = Grant(90801);
    weak.SetHealth(max / 2);
    Run(2.1);
    EXPECT_EQ(weak.Health(), max / 2 + 10);
    weaker.SetHealth(1);
    Run(8);
    // Two more heals of 10 reach the first hero while the weaker one gets four, 1 + 40 = 41, so
    // for a while both are healed.
    EXPECT_EQ(weak.Health(), max / 2 + 30);
    EXPECT_EQ(weaker.Health(), 41);
    effect->UnApplyDestroy();
}

TEST_F(Vostrag, SpitsAPoolThatHurtsWhoStandsInIt)
{
    Monster& struck = Come({700, 500});
    Monster& far = Come({900, 500});
    Strike(90802, 1.5);
    EXPECT_EQ(1e9 - struck.Health(), Damage(90802)) << "by the blow";
    Run(12);
    EXPECT_EQ(1e9 - struck.Health(), Damage(90802) * 2) << "and each second, at last as the pool ends";
    EXPECT_EQ(far.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking());
}
