/*
 * Checks a hero who turns into a spirit, and the party-wide bonuses he gains from kills and
 * attacks. Each test runs twice, once in a watched party and once in an unwatched one, and must
 * give the same numbers in both. Bonuses are read from the effect keys of the campaign, not from
 * the hero, because they apply to the whole party. Kills and attacks are simulated by firing the
 * party's events, so the test decides which hero gets the credit.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler_v2.h"
#include "game/effects/keys/effect_key.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Wizzik : HeroArena, testing::WithParamInterface<bool> {
    // GetParam is static in GoogleTest, so it can be read here while HeroArena is being built,
    // before the WithParamInterface base exists.
    Wizzik() : HeroArena("wizzik", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()})
    {
        hero.SetNewUltimateAttack(3002, false);
    }

    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }
    // An absent key counts as 0, so a bonus that has run out and one that was never given look the
    // same to the tests.
    double OfParty(Symbol key) const
    {
        const EffectKey* const found = Party()
                                           .GetActiveCampaignData()
                                           .EffectKeys()
                                           .GetEffectsByKey(key, ParentMode::DontIncludeParents)
                                           .FirstOrDefault();
        return found ? double(found->GetDefaultComputedAmount()) : 0;
    }
    void Attack(Hero& by)
    {
        HeroAttackInstance& attack = BeginAttack();
        Party().Events().FireHeroAttackStarted(by, attack);
        attack.FinishedUse();
    }
};

}

TEST_P(Wizzik, IsASpiritUntilHisUltimateReturns)
{
    const struct {
        std::int32_t effect;
        std::string_view buff, other;
    } versions[] = {{92270, "pack", "net"}, {92271, "net", "pack"}};
    // The two versions mirror each other: each must give its own buff and not the other's. The
    // usual graphic is read anew in each pass, which also needs the previous pass to have restored
    // it.
    for (const auto& [id, buff, other] : versions) {
        SCOPED_TRACE(id);
        const std::int32_t usual = hero.HeroGraphic();
        hero.UltimateAttack()->SetCooldownTimer(15);
        const Ref<Effect> first = Grant(id), spirit = Grant(id);
        Run(0.5);
        EXPECT_FALSE(first->EffectActive()) << "one at a time";
        EXPECT_TRUE(hero.ShouldAppearDead() && hero.BaseAttacksPaused());
        EXPECT_EQ(hero.HeroGraphic(), 5477);
        EXPECT_TRUE(Has(Symbol(buff)));
        EXPECT_FALSE(Has(Symbol(other)));
        Run(6);
        EXPECT_FALSE(hero.ShouldAppearDead() || Has(Symbol(buff)));
        EXPECT_EQ(hero.HeroGraphic(), usual);
    }
}

TEST_P(Wizzik, GoesOnWithHisUltimateAsASpirit)
{
    Come({1200, 500});
    Strike(3002, 0.3);
    // The rest means nothing unless the ultimate is still running, so the test stops here if it is
    // not.
    ASSERT_TRUE(hero.Attacking());
    const Ref<Effect> spirit = Grant(92274);
    EXPECT_EQ(hero.HeroGraphic(), 5477);
    EXPECT_TRUE(hero.Attacking());
    spirit->UnApplyDestroy();
}

TEST_P(Wizzik, WaspedMonstersBringStacksForAWhile)
{
    const Ref<Effect> ability = Grant(92272);
    const auto kill = [&](Hero& by) {
        Monster& monster = Come({1200, 500});
        HeroAttackInstance& attack = BeginAttack();
        Party().Events().FireAttemptingMonsterHit(by, monster, attack, 1);
        attack.FinishedUse();
        monster.KillMonster({.ForceKillNow = true});
    };
    kill(GetHero(1002));
    kill(GetHero(1002));
    EXPECT_EQ(OfParty("buzz"_sym), 0) << "not his";
    // The pause after the second kill splits the four into two pairs of different age. All four
    // together give 20, five for each kill. After 6 more the first pair is 11 old and gone, which
    // leaves 10, and after another 5 the second pair reaches the same age.
    for (int i = 0; i < 4; ++i) {
        kill(hero);
        if (i == 1)
            Run(5);
    }
    EXPECT_EQ(OfParty("buzz"_sym), 20);
    Run(6);
    EXPECT_EQ(OfParty("buzz"_sym), 10);
    Run(5);
    EXPECT_EQ(OfParty("buzz"_sym), 0);
    ability->UnApplyDestroy();
}

TEST_P(Wizzik, AttacksBringStacksUntilTheNextArea)
{
    const Ref<Effect> ability = Grant(92273);
    Attack(GetHero(1002));
    EXPECT_EQ(WizzikWaspirationHandlerV2::GetDescription(&hero), "Stacks until next effect: 2");
    // The count was still 2 after the other hero's attack and falls to 1 only with his own.
    Attack(hero);
    EXPECT_EQ(WizzikWaspirationHandlerV2::GetDescription(&hero), "Stacks until next effect: 1");
    for (int i = 0; i < 3; ++i)
        Attack(hero);
    EXPECT_EQ(OfParty("gold_multiplier_mult"_sym), 10);
    hero.UltimateAttack()->SetCooldownTimer(15);
    const Ref<Effect> spirit = Grant(92271);
    // While he is a spirit the bonus is ten times as large, 10 becoming 100, and it falls back to
    // 10 when the spirit is removed.
    EXPECT_EQ(OfParty("gold_multiplier_mult"_sym), 100);
    spirit->UnApplyDestroy();
    EXPECT_EQ(OfParty("gold_multiplier_mult"_sym), 10);
    // The same level is passed as old and new: the event itself clears the stacks, not a
    // difference between the levels.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(OfParty("gold_multiplier_mult"_sym), 0);
    Run(0.1);
    EXPECT_EQ(base::Object::CountIf([](const base::Object& one) { return one.ClassName().ends_with("::Wasp"); }), 0u);
    ability->UnApplyDestroy();
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Wizzik, testing::Bool());
