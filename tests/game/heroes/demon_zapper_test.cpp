/*
 * Runs each test twice, watched and unwatched, as the parameter is handed on to the arena. One
 * test follows which monster tagged as a fiend has its gold and quest progress blocked, the other
 * what a second effect does to the two heroes.
 */
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct DemonZapper : HeroArena, testing::WithParamInterface<bool> {
    DemonZapper() : HeroArena("demon_zapper", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }
};

}

TEST_P(DemonZapper, AttacksFiends)
{
    const Ref<Effect> companion = Grant(92750);
    Monster &other = Come({900, 450}), &fiend = Come({1000, 500}), &second = Come({1100, 500});
    Run(5);
    // The tags come only after five seconds of play, so the hero has to notice fiends that were
    // already on the field.
    fiend.AddDynamicTag("fiend"_sym, hero);
    second.AddDynamicTag("fiend"_sym, hero);
    Run(1);
    EXPECT_TRUE(fiend.BlockGold() && fiend.BlockQuestProgress());
    EXPECT_FALSE(other.BlockGold() || second.BlockGold());
    fiend.KillMonster({.ForceKillNow = true});
    // The next fiend is still free 1.5 seconds after the kill and taken by 4.5 seconds.
    Run(1.5);
    EXPECT_FALSE(second.BlockGold()) << "too soon";
    Run(3);
    EXPECT_TRUE(second.BlockGold());
    companion->UnApplyDestroy();
}

TEST_P(DemonZapper, TurnsOnTheParty)
{
    const Ref<Effect> companion = Grant(92750), overload = Grant(92751);
    const auto damaged = [&] {
        return GetHero(1001).Health() < GetHero(1001).MaxHealth() || GetHero(1002).Health() < GetHero(1002).MaxHealth();
    };
    // Either hero will do, so strength and weakness may sit on different heroes.
    const auto has = [&](Symbol key) {
        return GetHero(1001).CheckHasEffect(key, false) || GetHero(1002).CheckHasEffect(key, false);
    };
    Run(1.5);
    EXPECT_FALSE(damaged());
    Run(20);
    const bool isOnScreen = GetParam(); // others are spared
    EXPECT_EQ(damaged(), isOnScreen);
    EXPECT_EQ(has("strength"_sym) && has("weakness"_sym), isOnScreen);
    overload->UnApplyDestroy();
    EXPECT_FALSE(has("strength"_sym) || has("weakness"_sym));
    companion->UnApplyDestroy();
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, DemonZapper, testing::Bool());
