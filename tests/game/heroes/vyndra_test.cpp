/*
 * Tests flaming wings whose stacks burn down and are lit again by kills, and the ring of light
 * that lights them. The ultimate fills the stacks, which feed a damage buff and the visibility of
 * the wing overlay, so the tests read all three. Kills are reported as events carrying the hero's
 * attack, which lets one monster be "killed" several times. Further tests cover a partner
 * strengthened from a distance, a hero benched during her ultimate, and the ring's path with and
 * without a watcher.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/heroes/vyndra/vyndra_flaming_wings_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vyndra : HeroArena {
    explicit Vyndra(bool watched = true)
        : HeroArena("vyndra", {.heroes = {{1001, 5}, {1002}, {1003}, {35, 1, {1656}}}, .watched = watched})
    {
    }

    // Fires the event alone; the monster stays alive and can be used again.
    void Kill(Monster& monster) // by Scorching Ray
    {
        Party().Events().FireMonsterKilledPreDeactivate(monster, {.Hero = &hero, .AttackDef = hero.OwnAttack(367)}, 0);
    }
    std::vector<double> Wings() const // how visible each pair is
    {
        std::vector<double> shown;
        for (const OverlayGraphic* const overlay : hero.OverlayGraphics())
            shown.push_back(overlay->Properties.StackPercent.value_or(-1));
        return shown;
    }
};

struct VyndraSeenOrNot : Vyndra, testing::WithParamInterface<bool> {
    VyndraSeenOrNot() : Vyndra(GetParam()) { }
};

}

TEST_F(Vyndra, WingsBurnDownAndAreLitAnew)
{
    const Ref<Effect> ability = Grant(91930);
    const auto& wings = *ActiveEffectKeyHandler::GetHandler<VyndraFlamingWingsHandler>(&hero);
    const EffectKeyHandler& buff = *ability->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym);
    Monster &monster = Come({1200, 500}), &boss = Come({1200, 500}, 1e9, true);
    // No wings burn yet, so this kill has nothing to light again.
    Kill(monster);
    EXPECT_EQ(wings.FlamingWingsStacks(), 0);
    EXPECT_EQ(buff.Amount(), 0);
    Strike(368, 2);
    EXPECT_THAT(Wings(), testing::ElementsAre(1)) << "during the attack";
    // Small steps stop close to the end of the attack, before the first of the ten stacks has
    // burnt away.
    while (hero.Attacking())
        Run(0.05);
    EXPECT_EQ(wings.FlamingWingsStacks(), 10);
    EXPECT_EQ(buff.Amount(), 200);
    Run(3.5);
    // Ten stacks give 200 and seven give 170, so each lost stack costs 10; with none left the buff
    // is 0 and not 100.
    EXPECT_EQ(buff.Amount(), 170);
    EXPECT_THAT(Wings(), testing::ElementsAre(0.7));

    Kill(monster);
    EXPECT_EQ(wings.FlamingWingsStacks(), 10);
    Run(1.2);
    EXPECT_EQ(wings.FlamingWingsStacks(), 7) << "twice as fast";
    // One attack can refill the wings once, so the stacks stay at 7, but the boss still counts for
    // the stat.
    Kill(boss);
    EXPECT_EQ(wings.FlamingWingsStacks(), 7) << "still the same attack";
    EXPECT_EQ(UserData::Instance().StatHandler().VyndraBossKillsWithFlamingWings, 1);
    // Ends an attack by hand, after which the next kill may refill the wings again, now up to 15
    // because of the effect granted below.
    HeroAttackInstance& ray = BeginAttack(367);
    Party().Events().FireHeroAttackEnded(hero, ray);
    ray.FinishedUse();
    const Ref<Effect> longBurn = Grant(91931);
    Kill(monster);
    EXPECT_EQ(wings.FlamingWingsStacks(), 15);
    Run(5);
    EXPECT_EQ(wings.FlamingWingsStacks(), 0);
    EXPECT_EQ(buff.Amount(), 0);
    EXPECT_TRUE(Wings().empty());
    longBurn->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Vyndra, KillsStrengthenAPartnerWhoStandsElsewhere)
{
    const Ref<Effect> ability = Grant(91930), connection = Grant(91932);
    const EffectStacks& stacks = *GetHero(35).GetUpgradeEffectStacks(1656, 1);
    Monster& monster = Come({1200, 500});
    // Moves the partner to the last slot, away from her; the later swap with hero 1002 puts him
    // beside her, where a kill adds nothing.
    GetHero(35).Slot()->SwapIn(*Party().Controller()->GetFormation().Slots().back());
    Kill(monster);
    EXPECT_EQ(stacks.StackCount(), 1);
    GetHero(35).Slot()->SwapIn(*GetHero(1002).Slot());
    Kill(monster);
    EXPECT_EQ(stacks.StackCount(), 1) << "beside her";
    connection->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Vyndra, MayBeBenchedAsHerUltimateBegins)
{
    const auto bencher = New<Bencher>();
    bencher->from = &Place();
    // Benches the hero from within an event that is fired while her attack is starting, so the
    // attack has to end without touching the monster.
    Party().Events().ThingsTransformed.Add(Bind<&Bencher::Bench>(bencher));
    Monster& monster = Come({700, 500});
    Strike(368, 3);
    EXPECT_TRUE(hero.Benched());
    EXPECT_EQ(monster.Health(), 1e9);
}

TEST_P(VyndraSeenOrNot, RingOfLightStrikesEachMonsterWhenItComesThere)
{
    Monster &near = Come({700, 500}), &far = Come({1500, 500});
    // The ring travels outwards: after 0.8 seconds it has struck the monster at 700 but not the
    // one at 1500.
    Strike(368, 0.8);
    EXPECT_EQ(1e9 - near.Health(), Damage(368));
    EXPECT_EQ(far.Health(), 1e9);
    Run(1.5);
    // Comes to the far place after the ring has passed, and must stay unhurt although it stands
    // where another was struck.
    Monster& late = Come({1500, 500});
    EXPECT_EQ(1e9 - far.Health(), Damage(368));
    EXPECT_THAT(Wings(), testing::ElementsAre(1));
    while (hero.Attacking())
        Run(0.05);
    Run(5);
    EXPECT_EQ(1e9 - near.Health(), Damage(368)) << "once";
    EXPECT_EQ(late.Health(), 1e9) << "it had left the field";
    // About half of the wings is left five seconds after the attack; the tolerance allows for the
    // step in which the loop above stopped.
    EXPECT_THAT(Wings(), testing::ElementsAre(testing::DoubleNear(0.5, 0.02)));
    Run(5.5);
    EXPECT_TRUE(Wings().empty());
}

INSTANTIATE_TEST_SUITE_P(Party, VyndraSeenOrNot, testing::Bool());
