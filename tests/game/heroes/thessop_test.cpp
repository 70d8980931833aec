/*
 * Checks two attacks by the damage they deal, expressed as multiples of the attack's own damage:
 * one varies between a single shot and a song, the other sweeps an arc over the field.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

#include <set>

using namespace game;

namespace
{

constexpr std::int32_t song = 92720, arc = 92721;

struct Thessop : HeroArena, testing::WithParamInterface<bool> {
    Thessop() : HeroArena("thessop", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }

    double Dealt(const Monster& monster, std::int32_t attack) const
    {
        return double((1e9 - monster.Health()) / Damage(attack));
    }
};

}

TEST_P(Thessop, ShootsOnceOrPlaysASong)
{
    Monster &first = Come({900, 450}), &second = Come({950, 550});
    // Twenty tries should show both outcomes: a shot hits the first monster once, a song hits both
    // twice. The set merges repeats.
    std::set<std::pair<long, long>> seen;
    for (std::int32_t i = 0; i < 20; ++i) {
        const double before[] = {Dealt(first, song), Dealt(second, song)};
        Strike(song, 6);
        EXPECT_FALSE(hero.Attacking());
        seen.insert({std::lround(Dealt(first, song) - before[0]), std::lround(Dealt(second, song) - before[1])});
    }
    EXPECT_EQ(seen, (std::set<std::pair<long, long>>{{1, 0}, {2, 2}}));
}

TEST_P(Thessop, SweepsTheFieldWithAnArc)
{
    const float x = Place().SlotBasePosition().x;
    // The first one stands behind his slot, so the arc has not reached it after 0.3 seconds.
    Monster &passed = Come({x - 50, 500}), &boss = Come({900, 450}, 1e9, true), &last = Come({1500, 450});
    Strike(arc, 0.3);
    EXPECT_EQ(Dealt(passed, arc), 0);
    Run(8);
    EXPECT_FALSE(hero.Attacking());
    for (const Monster* const monster : {&passed, &boss, &last})
        EXPECT_NEAR(Dealt(*monster, arc), 1, 1e-9);
    const float& strongest = UserData::Instance().StatHandler().ThessopUltimateBossStacks;
    EXPECT_EQ(strongest, 0);
    boss.SetBossPowerBoostStacks(3);
    Strike(arc, 8);
    // The first arc counts too: 1 + 4 = 5. The boss's 3 stacks made the second one deal 1 + 3.
    EXPECT_NEAR(Dealt(last, arc), 5, 1e-9);
    EXPECT_EQ(strongest, 4);
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, Thessop, testing::Bool());
