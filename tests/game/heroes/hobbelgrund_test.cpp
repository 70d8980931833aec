/*
 * Plays a hero through his spike stacks, a strike that passes to a second monster, the overlay his
 * hits leave and an attack that gathers monsters. Each test grants effects by number or strikes
 * directly, brings in its own monsters and moves the clock with Run, then compares stack counts,
 * health or positions. Effects that a test grants are taken off before it ends, the last granted
 * first.
 */
#include "game/battle/heroes/overlay.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Hobbelgrund : HeroArena {
    Hobbelgrund() : HeroArena("hobbelgrund") { }

    // The monster has 1 life and takes 5 through one of the hero's own attacks, so the death
    // counts as his. KillMonster alone leaves the stacks at 0, as the first check of the next test
    // shows.
    void Kill()
    {
        Hit(Come({1200, 500}, 1), 5);
        Run(0.5); // the death takes a moment
    }
};

}

TEST_F(Hobbelgrund, CountsKillsThatFade)
{
    const Ref<Effect> spikes = Grant(92400);
    const EffectStacks& stacks = *spikes->BaseEffectKey().Stacks();
    Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    EXPECT_EQ(stacks.StackCount(), 0) << "he never hit it";
    // The second 3 is a fourth kill that finds the stacks full.
    for (const std::int32_t count : {1, 2, 3, 3}) {
        Kill();
        EXPECT_EQ(stacks.StackCount(), count);
    }
    EXPECT_EQ(ActiveEffectKeyHandler::GetHandler<HobbelgrundsSpikeyHandler>(&hero)->GetCooldownDesc(),
        "8 seconds until next reduction");
    // Each reduction takes a quarter: 3 becomes 2.25, then 1.6875, then 1.2656. The count is the
    // nearest whole number, hence 2, 2 and 1. With one reduction in 8 seconds, the checks after
    // 8.5, 18.5 and 28.5 seconds see one, two and three of them.
    Run(8.5);
    EXPECT_EQ(UserData::Instance().StatHandler().HobbelgrundMaxedStacksTime, 9);
    EXPECT_EQ(stacks.StackCount(), 2) << "2.25";
    Run(10);
    EXPECT_EQ(stacks.StackCount(), 2) << "1.69";
    Run(10);
    EXPECT_EQ(stacks.StackCount(), 1) << "1.27";
    spikes->UnApplyDestroy();
    EXPECT_EQ(stacks.StackCount(), 0);
}

TEST_F(Hobbelgrund, StrikesAnotherAtOnce)
{
    const Ref<Effect> spikes = Grant(92400), again = Grant(92402);
    Monster &first = Come({900, 500}), &other = Come({1300, 500});
    LetAttack(1001);
    // Gives up after 300 steps of 0.1, that is 30 seconds, so a hero who never hits fails a check
    // instead of hanging the test.
    const auto runUntilHit = [&](const Monster& monster, Quad health) {
        for (int i = 0; i < 300 && monster.Health() >= health; ++i)
            Run(0.1);
    };
    runUntilHit(first, 1e9);
    Run(1.5);
    EXPECT_EQ(other.Health(), 1e9);
    // The health is passed by value, so the monster's present life becomes the mark and the loop
    // ends at the next hit.
    runUntilHit(first, first.Health());
    Run(3);
    EXPECT_LT(other.Health(), 1e9) << "he has hit the first before";
    again->UnApplyDestroy();
    spikes->UnApplyDestroy();
}

// The end of his attack begins another, which would never end: his figure doesn't play it.
TEST_F(Hobbelgrund, StopsWhenHisFigureDoesSomethingElse)
{
    const Ref<Effect> spikes = Grant(92400), again = Grant(92402);
    Monster& monster = Come({900, 500});
    LetAttack(1001);
    const auto runUntil = [this](const auto& done) {
        for (int i = 0; i < 600 && !done(); ++i)
            Run(0.1);
    };
    runUntil([&] { return monster.Health() < 1e9; });
    const std::function<void()> interruptions[]{[&] { hero.SetOverrideHeroGraphic(20002); },
        [&] { Place().HeroGraphic().Attack(hero, *hero.BaseAttack(), false); }};
    for (const auto& interrupt : interruptions) {
        // Waiting for the end of one attack and then for the beginning of the next puts the
        // interruption at the start of an attack. Waiting only for true could catch one that is
        // nearly over.
        for (const bool attacks : {false, true})
            runUntil([&] { return hero.Attacking() == attacks; });
        interrupt();
        EXPECT_FALSE(hero.Attacking());
    }
    again->UnApplyDestroy();
    spikes->UnApplyDestroy();
}

TEST_F(Hobbelgrund, ShowsSpikes)
{
    const Ref<Effect> ability = Grant(92401);
    Monster& monster = Come({1200, 500});
    OverlayDef look;
    look.GraphicID = 20302;
    Hit(monster);
    const Overlay* const spikes = monster.GetOverlay(look, false);
    ASSERT_TRUE(spikes);
    Run(0.2);
    EXPECT_EQ(spikes->Graphic().GetSequence(), 1);
    const auto wound = New<DamageOverTimeData>(1, 2, 1, Json(), false, false);
    // A wound that lasts switches the same overlay from sequence 1 back to 0.
    monster.AddDot(*wound, New<AttackSource>(&hero, hero.OwnAttack(3001)), 1);
    Run(0.2);
    EXPECT_EQ(spikes->Graphic().GetSequence(), 0);
    ability->UnApplyDestroy();
    EXPECT_FALSE(monster.GetOverlay(look, false));
}

TEST_F(Hobbelgrund, DrivesMonstersTogether)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        // The corners of a rectangle of 900 by 450, so the first and the last start about 1006
        // apart and must end less than 500 apart.
        Monster* const monsters[] = {&Come({800, 300}), &Come({1700, 300}), &Come({800, 750}), &Come({1700, 750})};
        Strike(92403, 6);
        EXPECT_FALSE(hero.Attacking());
        for (Monster* const monster : monsters)
            EXPECT_EQ(1e9 - monster->Health(), Damage(92403));
        EXPECT_LT((monsters[0]->Position() - monsters[3]->Position()).Length(), 500);
        // Clears the field, so that the next round has only its own four monsters.
        GetArea().KillAllMonsters();
    }
}
