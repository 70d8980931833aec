/*
 * Starts the kinds of wild magic by firing their events and checks what each does to the hero, the
 * party, the monsters and the gold. The fixture grants the ability that answers these events, so
 * the tests need only call Surge with a key. The first test lets landing fireballs start the magic
 * by chance instead, and the last one is about the ultimate. All run both watched and unwatched.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/monster_def.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// In a party that somebody sees, or nobody.
struct Ophri : HeroArena, testing::WithParamInterface<bool> {
    Ophri() : HeroArena("ophri", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()})
    {
        ability = Grant(92200);
    }
    // googletest calls this before the fixture is destroyed, so the effect is removed while the
    // party it acts on still exists.
    void TearDown() override { ability->UnApplyDestroy(); }

    // The magic is always centred on 1000, 500, and the tests place monsters by their distance
    // from there.
    void Surge(std::int32_t key, float seconds = 5)
    {
        Party().Events().FireOphriWildMagicEffectStarted(key, {1000, 500}, seconds);
    }
    bool IsStrong() const { return hero.CheckHasEffect("strength"_sym, false); }

    Ref<Effect> ability;
};

}

TEST_P(Ophri, MagicSurgesWhereFireballsLand)
{
    Come({1000, 500});
    std::int32_t surges = 0;
    for (int i = 0; i < 20; ++i) {
        // The landing of another projectile must start nothing. The check after it also proves
        // that the strength of the previous round has run out, although the magic was restarted
        // halfway through.
        Party().Events().FirePDGenericProjectileMoveComplete("another"_sym, {1000, 500});
        EXPECT_FALSE(IsStrong());
        Party().Events().FirePDGenericProjectileMoveComplete("ophri_fireball"_sym, {1000, 500});
        surges += IsStrong();
        Run(3);
        Party().Events().FireOphriWildMagicEffectRestarted(100, {1000, 500}, 5);
        Run(3);
    }
    // Chance decides, so the bounds are wide: between 1 and 9 of the 20 fireballs may start a
    // surge.
    EXPECT_GT(surges, 0);
    EXPECT_LT(surges, 10);
}

TEST_P(Ophri, FlamesBurnMonsters)
{
    Monster &inside = Come({1050, 500}), &outside = Come({1200, 500});
    GetArea().GetParalaxBackground().Pause("test"_sym); // the flames would drift away with the ground
    const Quad tick = 2 * Party().Controller()->ActiveCampaign().UltimateDamageDPS();
    Surge(1, 5);
    Run(10);
    // One tick for each of the 5 seconds. The run lasts 10, so flames that burned on would show as
    // a larger number.
    EXPECT_NEAR(static_cast<double>((1e9 - inside.Health()) / tick), 5, 1e-6);
    EXPECT_EQ(outside.Health(), 1e9);
    if (GetParam()) // else it counts once the party is saved
        EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("ophri_whatd_i_do"_sym), 5);
    Surge(1, 20);
    Run(1.5);
    // This surge would last 20 seconds, but she leaves after 1.5. That allows one more tick, 5 + 1
    // = 6, and the following 5 seconds must add none.
    hero.Slot()->Init(nullptr);
    Run(5);
    EXPECT_NEAR(static_cast<double>((1e9 - inside.Health()) / tick), 6, 1e-6) << "she has left";
}

TEST_P(Ophri, CoinsAreWorthHalfOfTheMonsters)
{
    const Monster& near = Come({1100, 500});
    // This monster stands 400 from the centre and must yield nothing, so the gain is half the gold
    // of the near one alone.
    Come({1400, 500});
    const auto gold = [this] { return static_cast<double>(Party().Controller()->ActiveCampaign().Gold()); };
    const double before = gold();
    Surge(2);
    Run(3);
    Party().Controller()->GetGooberManager().PickupAllActiveGoobers();
    Run(5);
    EXPECT_NEAR(gold() - before, static_cast<double>(GetArea().GetMonsterDefBaseGoldValue(near.Def())) / 2, 1);
}

TEST_P(Ophri, SummonsOneKindAfterTheOther)
{
    std::vector<std::int32_t> ids;
    for (int i = 0; i < 4; ++i) {
        Surge(3);
        // The monster just summoned is the last in the list.
        ids.push_back(GetArea().ActiveMonsters().back()->Def().ID);
    }
    // The sum accepts the two kinds in either order, and the next two checks demand that they
    // alternate.
    EXPECT_EQ(ids[0] + ids[1], 4003);
    EXPECT_EQ(ids[0], ids[2]);
    EXPECT_EQ(ids[1], ids[3]);
}

TEST_P(Ophri, IsBlueBetweenAttacks)
{
    const std::int32_t usual = hero.HeroGraphic();
    Surge(4);
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    Come({1200, 500});
    Strike(92201, 0.5);
    // The magic ends while her attack is still going on, so the change back has to wait until the
    // attack is over.
    Party().Events().FireOphriWildMagicEffectEnded(4);
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    Run(10);
    EXPECT_EQ(hero.HeroGraphic(), usual);
}

TEST_P(Ophri, PlantsHaveNoUltimate)
{
    const std::int32_t idle = hero.AnimationFrames().Idle();
    Surge(5);
    Run(5);
    // The 5 seconds of the surge are over, yet the plant remains: it is the ended event below that
    // turns her back.
    EXPECT_EQ(hero.AnimationFrames().Idle(), 9);
    EXPECT_TRUE(hero.UltAttacksPaused());
    Party().Events().FireOphriWildMagicEffectEnded(5);
    Run(5);
    EXPECT_EQ(hero.AnimationFrames().Idle(), idle);
    EXPECT_FALSE(hero.UltAttacksPaused());
}

TEST_P(Ophri, StunsWhoeverIsNear)
{
    const Monster &near = Come({1100, 500}), &distant = Come({1200, 500});
    Surge(6);
    EXPECT_TRUE(near.Stunned());
    EXPECT_FALSE(distant.Stunned());
}

TEST_P(Ophri, FireballsFlyBack)
{
    // Two surges at once must still send back only one fireball. The losses of both companions are
    // added up because either may be hit: 0.1 in total means one hit of a tenth.
    Surge(100);
    Surge(100);
    Run(3);
    EXPECT_EQ(hero.Health(), hero.MaxHealth());
    double lost = 0;
    for (const std::int32_t id : {1002, 1003})
        lost += 1 - GetHero(id).HealthPercent();
    EXPECT_NEAR(lost, 0.1, 1e-6) << "one of them, once";
}

TEST_P(Ophri, HerUltimateStrikesEachOnce)
{
    Monster &first = Come({900, 500}), &second = Come({1500, 700});
    Strike(92201, 1);
    Run(0.6);
    // Comes when the ultimate is already under way and must still be struck, once like the others.
    Monster& late = Come({1300, 400});
    Run(8);
    EXPECT_FALSE(hero.Attacking());
    for (const Monster* const monster : {&first, &second, &late})
        EXPECT_NEAR(static_cast<double>((1e9 - monster->Health()) / Damage(92201)), 1, 1e-6);
}

// Without this function googletest would name the two runs by their index.
INSTANTIATE_TEST_SUITE_P(Heroes, Ophri, testing::Bool(),
    [](const testing::TestParamInfo<bool>& seen) { return seen.param ? "Seen" : "Unseen"; });
