/*
 * Tests a vehicle that keeps the formation from walking while the background moves, and onto which
 * distant monsters leap. Every test runs watched and unwatched. A leaping monster is paused, moved
 * by hand and can't be hurt, so the tests wait for these states instead of fixed times and check
 * that landing, death or the end of the effect clears them.
 */
#include "game/battle/formation/formation.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct WarMachine : HeroArena, testing::WithParamInterface<bool> {
    WarMachine() : HeroArena("war_machine", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }

    const Formation& GetFormation() const { return Party().Controller()->GetFormation(); }
    Monster& ComeRunning(Vector2 place)
    {
        Monster& monster = Come(place);
        monster.Def().Speed = 100;
        // Set again after the speed was changed, so that the monster starts walking with the new
        // value.
        monster.SetDefaultWalkTarget();
        return monster;
    }
};

}

TEST_P(WarMachine, LetsMonstersLeapOntoIt)
{
    const Ref<Effect> ride = Grant(92780);
    EXPECT_FALSE(GetFormation().FormationCanWalk);
    EXPECT_EQ(GetArea().GetParalaxBackground().Speed(), 120);
    Monster &near = ComeRunning({1300, 500}), &far = ComeRunning({1700, 500});
    // The monster at 1300 is already near enough to be hurt, while the one at 1700 is protected
    // until it has leapt.
    EXPECT_FALSE(near.Indestructable());
    EXPECT_TRUE(far.Indestructable());
    // Waits up to 200 * 0.1 = 20 seconds and returns the condition's final state, so a timeout
    // fails the expectation instead of hanging.
    const auto run = [&](const std::function<bool()>& until) {
        for (std::int32_t i = 0; i < 200 && !until(); ++i)
            Run(0.1);
        return until();
    };
    EXPECT_TRUE(run([&] { return far.Paused(); })) << "it leaps";
    EXPECT_GT(far.X(), 1300);
    EXPECT_TRUE(run([&] { return !far.Paused(); }));
    EXPECT_LT(far.X(), 1000);
    EXPECT_FALSE(far.Indestructable() || far.ManuallyMovingMonster());

    Monster& last = ComeRunning({1600, 500});
    EXPECT_TRUE(run([&] { return last.Paused(); }));
    // Taken away in the middle of a leap: the monster must be released at once, or it would stay
    // frozen and invulnerable.
    ride->UnApplyDestroy();
    EXPECT_FALSE(last.Paused() || last.Indestructable() || last.ManuallyMovingMonster());
    EXPECT_TRUE(GetFormation().FormationCanWalk);
    EXPECT_NE(GetArea().GetParalaxBackground().Speed(), 120);
}

TEST_P(WarMachine, LetsMonstersDieAsTheyLand)
{
    // A weak reference, because the monster is destroyed during the test and the last check asks
    // whether it is gone.
    const Weak<Monster> early = &ComeRunning({1700, 500}); // before the ride: it can be hurt
    const Ref<Effect> ride = Grant(92780);
    while (!early->Paused())
        Run(0.1);
    const float landing = early->X() - 600;
    // Stops within 20 of the landing point, 600 to the left of where the leap began. The steps are
    // short so that the landing itself isn't skipped.
    while (early->X() > landing + 20)
        Run(0.02, 0.02);
    // Twice the usual health of 1e9, so the hit is surely deadly.
    Hit(*early, 2e9); // its death waits for the end of a pose, which waits for the landing
    Run(5);
    EXPECT_FALSE(early);
}

TEST_P(WarMachine, IsAlsoAQuietShip)
{
    const Ref<Effect> ride = Grant(92781);
    EXPECT_FALSE(GetArea().AllowAreaToPauseBackground);
    const Monster& far = ComeRunning({1700, 500});
    EXPECT_FALSE(far.Indestructable());
    Run(5);
    EXPECT_FALSE(far.Paused());
    ride->UnApplyDestroy();
    EXPECT_TRUE(GetArea().AllowAreaToPauseBackground);
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, WarMachine, testing::Bool());
