/*
 * Checks the hero "zulemi": repeated strikes on earlier targets, an attack that holds before it
 * hurts, a form that ends by time or death, and three linked stack counts. The strike check sits
 * in the fixture, so it runs with watched both true and false. Damage is compared as a multiple of
 * one hit, within 1e-6.
 */
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zulemi : HeroArena {
    explicit Zulemi(bool watched = true)
        : HeroArena("zulemi", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    double Strikes(const Monster& monster) const
    {
        // Health lost in units of one hit of attack 3001, so 2 means two hits on a monster that
        // came with 1e9.
        return static_cast<double>((1e9 - monster.Health()) / Damage(3001));
    }
    void ExpectOldTargetsStruckAgain()
    {
        const Ref<Effect> ability = Grant(92173);
        Monster &first = Come({900, 500}), &second = Come({1300, 500});
        LetAttack(1001);
        // Steps until the count changes, so a hero must already be attacking, or the loop would
        // not end.
        const auto strikeOnce = [&] {
            for (const double before = Strikes(first); Strikes(first) == before;)
                Run(0.1);
        };
        strikeOnce();
        EXPECT_NEAR(Strikes(first), 1, 1e-6);
        EXPECT_EQ(Strikes(second), 0);
        strikeOnce();
        strikeOnce();
        Run(1);
        EXPECT_NEAR(Strikes(first), 3, 1e-6);
        EXPECT_NEAR(Strikes(second), 2, 1e-6);
        EXPECT_EQ(UserData::Instance().StatHandler().ZulemiShocking, 2);
        ability->UnApplyDestroy();
    }
};

struct UnseenZulemi : Zulemi {
    UnseenZulemi() : Zulemi(false) { }
};

}

TEST_F(Zulemi, StrikesAgainWhomSheHasStruck)
{
    ExpectOldTargetsStruckAgain();
}

TEST_F(UnseenZulemi, StrikesAgainWhomSheHasStruck)
{
    ExpectOldTargetsStruckAgain();
}

TEST_F(Zulemi, HoldsHerTargets)
{
    Monster& monster = Come({1000, 500});
    Strike(92176, 0.3);
    Run(0.5, 0.03);
    // Held but unhurt at first; the one hit has landed by the time the hold is over.
    EXPECT_TRUE(monster.Stunned());
    EXPECT_EQ(monster.Health(), 1e9);
    Run(4);
    EXPECT_FALSE(monster.Stunned());
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / Damage(92176)), 1, 1e-6);
}

TEST_F(Zulemi, TakesTheFormOfDread)
{
    const auto isDreadful = [this] { return hero.CheckHasEffect("strength"_sym, false); };
    const std::int32_t idle = hero.AnimationFrames().Idle();
    const Ref<Effect> ability = Grant(92173);
    Come({1200, 500});
    Strike(92175, 6);
    EXPECT_TRUE(isDreadful());
    EXPECT_EQ(hero.AnimationFrames().Idle(), 6);
    Run(15);
    EXPECT_FALSE(isDreadful());
    EXPECT_EQ(hero.AnimationFrames().Idle(), idle);
    // Taken again, so that now death has to end the form before its time runs out.
    Strike(92175, 6);
    hero.KillHero(true);
    EXPECT_FALSE(isDreadful());
    EXPECT_EQ(hero.AnimationFrames().Idle(), idle);
    ability->UnApplyDestroy();
}

TEST_F(Zulemi, AmusesOrAvenges)
{
    const Ref<Effect> ability = Grant(92174);
    const auto expectStacks = [&](std::vector<std::int64_t> expected) {
        std::vector<std::int64_t> stacks;
        for (const Ref<EffectKeyHandler>& key : ability->EffectKeyHandlers())
            stacks.push_back(key->Stacks()->StackCount());
        EXPECT_EQ(stacks, expected);
    };
    // The first two counts add up to 10 throughout. A quick kill moves one from the second to the
    // first and raises the third; a monster that lasts brings all three back.
    expectStacks({3, 7, 0});
    LetAttack(1001);
    Come({900, 500}, 1);
    Run(6);
    expectStacks({4, 6, 1});
    Come({900, 500});
    Run(5);
    expectStacks({3, 7, 0});
    ability->UnApplyDestroy();
}
