/*
 * Tests a coin that holds back the hero's ultimate until a given area is completed, a rage that
 * builds up with her attacks, and a change of form driven by stacks. The coin scenario is shared
 * by a watched and an unwatched party. It links the abilities, since the active coin doubles the
 * limit of the rage stacks. Most steps fire campaign events by hand and then read stacks, stats or
 * the hero's graphic, so the order of events is part of what is tested.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/vorrissa/vorrissa_rage_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vorrissa : HeroArena {
    explicit Vorrissa(bool watched = true)
        : HeroArena("vorrissa", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Ten seconds let the change of area finish before the caller reads the new level or the
    // stacks.
    void GoTo(std::int32_t level)
    {
        Party().Controller()->SetActiveAreaByID(level, true);
        Run(10);
    }
    // The area at whose completion the coin is spent, or 0 if none is active.
    double CoinUntil() const { return double(Party().StatHandler().GetStatValue("vorrissa_soul_coin_active"_sym)); }

    void KeepCoin()
    {
        const Ref<Effect> rage = Grant(93210);
        Ref<Effect> coin = Grant(93212);
        EXPECT_EQ(VorrissaRageHandler::MaxRageStacks(&hero), 50);
        Come({1200, 500});
        Strike(93213, 8);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_FALSE(hero.UltimateAttackEnabled);
        EXPECT_EQ(CoinUntil(), 5);
        EXPECT_EQ(VorrissaRageHandler::MaxRageStacks(&hero), 100);
        // The higher limit must reach the rage effect that was already applied, not just the
        // handler's static answer.
        EXPECT_EQ(rage->GetEffectKeyAtIndex(0)->Stacks()->MaxStacks(), 100);
        EXPECT_EQ(VorrissaRageHandler::ReducePercent(&hero), 10);

        coin->UnApplyDestroy();
        EXPECT_TRUE(hero.UltimateAttackEnabled);
        EXPECT_EQ(VorrissaRageHandler::MaxRageStacks(&hero), 50);
        // The stat still holds 5 from the first use, so a newly applied coin takes up the wait
        // again and blocks the ultimate at once.
        coin = Grant(93212);
        EXPECT_FALSE(hero.UltimateAttackEnabled) << "as after loading";

        AreaLevel& area = *GetArea().GetAreaLevel();
        // Completing the area she is in now must not release the ultimate; completing area 5 does,
        // and sets the stat back to 0.
        Party().Events().FireAreaCompleted(area);
        EXPECT_FALSE(hero.UltimateAttackEnabled);
        GoTo(5);
        Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
        EXPECT_TRUE(hero.UltimateAttackEnabled);
        EXPECT_EQ(CoinUntil(), 0);
        coin->UnApplyDestroy();
        rage->UnApplyDestroy();
    }
};

struct UnseenVorrissa : Vorrissa {
    UnseenVorrissa() : Vorrissa(false) { }
};

}

TEST_F(Vorrissa, KeepsHerCoinForTheNextBoss)
{
    KeepCoin();
}

TEST_F(UnseenVorrissa, KeepsHerCoinForTheNextBoss)
{
    KeepCoin();
}

TEST_F(Vorrissa, Rages)
{
    const Ref<Effect> ability = Grant(93210);
    EffectStacks& rage = *ability->GetEffectKeyAtIndex(0)->Stacks();
    // Reports the end of an attack without playing one, so that stacks can be counted attack by
    // attack and for a chosen hero.
    const auto attack = [&](Hero& by) {
        HeroAttackInstance& blow = BeginAttack();
        Party().Events().FireHeroAttackEnded(by, blow);
        blow.FinishedUse();
    };
    const auto isFurious = [&] { return hero.CheckHasEffect("strength"_sym, false); };
    const auto kills
        = [] { return double(UserData::Instance().StatHandler().GetStatValue("vorrissa_stick_close_to_mama_v"_sym)); };
    attack(GetHero(1002));
    EXPECT_EQ(rage.StackCount(), 0);
    // Her fury starts at 20 stacks: the first attack makes 19, the second 20. The attack of hero
    // 1002 before this added nothing.
    rage.SetStackCount(18);
    attack(hero);
    EXPECT_FALSE(isFurious());
    attack(hero);
    EXPECT_TRUE(isFurious());
    // The kill at exactly 20 stacks is not counted; after one more attack the next kill is.
    Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    Run(1);
    EXPECT_EQ(kills(), 0);
    attack(hero);
    Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    Run(1);
    EXPECT_EQ(kills(), 1);
    // One attack reaches the limit of 50 and the second must not pass it.
    rage.SetStackCount(49);
    attack(hero);
    attack(hero);
    EXPECT_EQ(rage.StackCount(), 50);
    // Each change of area here leaves two fifths of the stacks: 50 * 0.4 = 20, which still keeps
    // the fury, then 20 * 0.4 = 8, which ends it.
    GoTo(2);
    EXPECT_EQ(rage.StackCount(), 20);
    EXPECT_TRUE(isFurious());
    GoTo(3);
    EXPECT_EQ(rage.StackCount(), 8);
    EXPECT_FALSE(isFurious());
    ability->UnApplyDestroy();
}

TEST_F(Vorrissa, TakesAnInfernalForm)
{
    const Ref<Effect> engine = Grant(93211);
    EffectStacks& stacks = *engine->BaseEffectKey().Stacks();
    const std::int32_t usual = hero.HeroGraphic();
    stacks.SetStackCount(1);
    Run(0.1);
    EXPECT_EQ(hero.HeroGraphic(), usual) << "before the animation has ended";
    Run(8);
    EXPECT_EQ(hero.HeroGraphic(), 21683);
    stacks.SetStackCount(0);
    Run(8);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    // The stack goes away while the change is still playing. Sixteen seconds, twice what a single
    // change is given above, leave time to finish it and to turn back.
    stacks.SetStackCount(1);
    Run(0.1);
    stacks.SetStackCount(0);
    Run(16);
    EXPECT_EQ(hero.HeroGraphic(), usual) << "they went while she changed";
    stacks.SetStackCount(1);
    Run(8);
    engine->UnApplyDestroy();
    // No time passes after the undoing, so the usual graphic has to return at once.
    EXPECT_EQ(hero.HeroGraphic(), usual);
}
