/*
 * Tests a foot attack that hits each monster on the field once, in a watched and an unwatched
 * party and across a pause of the game. Stomps holds the checks shared by both parties.
 */
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Roveth : HeroArena {
    explicit Roveth(bool watched = true)
        : HeroArena("roveth", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void Stomps()
    {
        constexpr std::int32_t foot = 91330;
        const Monster& first = Come({900, 450});
        Strike(foot, 1.5);
        // Comes 1.5 into the attack and must still take exactly one hit, like the monster that was
        // there from the start.
        const Monster& late = Come({1300, 550});
        Run(3.5);
        EXPECT_FALSE(hero.Attacking());
        for (const Monster* const monster : {&first, &late})
            EXPECT_NEAR(double((1e9 - monster->Health()) / Damage(foot)), 1, 1e-9);
    }
};

struct RovethUnseen : Roveth {
    RovethUnseen() : Roveth(false) { }
};

}

TEST_F(Roveth, FootHitsAllOnce)
{
    Stomps();
}

TEST_F(Roveth, FootGoesOnInAPauseAndHitsAfterIt)
{
    constexpr std::int32_t foot = 91330;
    const Monster& monster = Come({900, 450});
    Strike(foot, 2.4);
    // Paused shortly before the hit: no damage may fall during the 3 seconds of pause, but it must
    // be there 0.2 after resuming.
    hero.Controller()->Pause();
    Run(3);
    EXPECT_EQ(monster.Health(), 1e9);
    hero.Controller()->Resume();
    Run(0.2);
    EXPECT_NEAR(double((1e9 - monster.Health()) / Damage(foot)), 1, 1e-9);
    Run(2);
    EXPECT_FALSE(hero.Attacking());
}

TEST_F(RovethUnseen, FootHitsAllOnce)
{
    Stomps();
}
