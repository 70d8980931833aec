/*
 * Tests minions that rise at intervals, a second ability that shortens the interval, and a reward
 * for finishing an area quickly. The minions are counted through a static function of their
 * handler, while the effect keys show whether the linked bonuses are applied. Time is the main
 * input: the runs are chosen to end just before or just after something is due, so changing one of
 * them shifts the expectations that follow it.
 */
#include "game/effects/heroes/vorzak/vorzak_railroad_handler.h"
#include "game/effects/heroes/vorzak/vorzak_rise_my_minions_handler.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vorzak : HeroArena {
    Vorzak() : HeroArena("vorzak") { }

    std::int32_t Minions() { return VorzakRiseMyMinionsHandler::GetActiveZombieCount(&hero); }
};

}

TEST_F(Vorzak, RaisesTheDead)
{
    const Monster& monster = Come({1000, 500});
    const Ref<Effect> minions = Grant(90111);
    const EffectKeyHandler& summoning = *minions->GetEffectKeyAtIndex(1);
    Run(0.3);
    EXPECT_EQ(Minions(), 1);
    EXPECT_TRUE(summoning.IsApplied());
    Run(8.9);
    // After 9.2 seconds the bonus has ended, but the first minion has struck nine times, each for
    // ten times the party's ultimate damage per second.
    EXPECT_FALSE(summoning.IsApplied());
    const Quad tick = Party().Controller()->ActiveCampaign().UltimateDamageDPS() * 10;
    EXPECT_EQ(double((monster.MaxHealth() - monster.Health()) / tick), 9);
    Run(40);
    EXPECT_EQ(Minions(), 2) << "the first ones are gone";
    // The attack adds minions to those that rise by themselves, which takes the count from 2 to 4.
    Strike(90111, 14);
    EXPECT_EQ(Minions(), 4) << "the last two came together";
    minions->UnApplyDestroy();
    EXPECT_EQ(Minions(), 0);
}

TEST_F(Vorzak, RaisesThemFaster)
{
    const Ref<Effect> minions = Grant(90111);
    Run(6);
    const Ref<Effect> faster = Grant(90112);
    const struct {
        double less, expected;
    } rates[] = {{5, 5}, {100, 1}, {-3, 10}};
    for (const auto& [less, expected] : rates) {
        faster->BaseEffectKey().SetEffectAmount(less);
        EXPECT_EQ(VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(&hero), expected);
    }
    EXPECT_EQ(Minions(), 1);
    const Ref<Effect> other = Grant(90112);
    other->BaseEffectKey().SetEffectAmount(2);
    EXPECT_EQ(VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(&hero), 8);
    // Two such effects do not add up: 10 - 2 - 5 would give 3, yet 5 is expected.
    faster->BaseEffectKey().SetEffectAmount(5);
    EXPECT_EQ(VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(&hero), 5) << "the last change counts";
    other->UnApplyDestroy();
    // Together with the 6 seconds at the start this makes 9: too little for the usual interval of
    // 10, enough for the shortened one.
    Run(3);
    EXPECT_EQ(Minions(), 2) << "it had waited for more than half of the time";
    faster->UnApplyDestroy();
    EXPECT_EQ(VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(&hero), 10);
    minions->UnApplyDestroy();
}

TEST_F(Vorzak, ShortensTheNextQuest)
{
    const Ref<Effect> railroad = Grant(90113);
    const EffectKeyHandler& reduction = *railroad->GetEffectKeyAtIndex(1);
    ActiveCampaignEventDispatcher& events = Party().Events();
    // The slow round comes first. The end of the transition starts the countdown at 20 seconds
    // again, so the second round does not inherit the used-up time.
    for (const bool quick : {false, true}) {
        events.FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
        EXPECT_FALSE(reduction.IsApplied());
        EXPECT_EQ(VorzakRailroadHandler::GetFormattedSeconds(&hero), "20 seconds");
        // After 19.1 seconds 0.9 are left, shown as "1 second"; after 21 the display stops at 0
        // and the bonus is not given.
        Run(quick ? 19.1 : 21);
        EXPECT_EQ(VorzakRailroadHandler::GetFormattedSeconds(&hero), quick ? "1 second" : "0 seconds");
        events.FireAreaCompleted(*GetArea().GetAreaLevel());
        EXPECT_EQ(reduction.IsApplied(), quick);
    }
    railroad->UnApplyDestroy();
}
