/*
 * Tests an ability that turns finished areas into stacks and spends them on a rush through several
 * areas, and two attacks after which the hero must be back in place. The area tests write favor
 * and the stack stat directly, grant effect 92343, then fire party events or let monsters die and
 * read back stacks, gold and area level. The attack tests repeat their checks in a second round
 * after SetHeadlessGameMode(false). Nothing sets that mode back within a test, so the round with
 * true has to come first.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/effects/heroes/quinnavel/quinnavel_plateaus_of_pellowbrim_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

struct Quinnavel : HeroArena {
    Quinnavel() : HeroArena("quinnavel") { }

    static Quad Stat(Symbol name) { return UserData::Instance().StatHandler().GetStatValue(name); }
    // Holds fractions, since one finished area is worth a third of a stack; hence the comparisons
    // with a tolerance.
    static Quad Stacks() { return Stat("quinnavel_plateaus_of_pellowbrim_areas"_sym); }
    void SetFavor(double amount) { Party().ObjectiveHandler().ResetCurrency()->CurrentAmount = amount; }
    std::int32_t Level() const { return GetArea().GetAreaLevel()->Level(); }
};

}

TEST_F(Quinnavel, GathersStacksByAreas)
{
    SetFavor(1.5e6);
    const Ref<Effect> ability = Grant(92343);
    // Six areas at a third each make exactly 2 stacks, so the next stack is a full three areas
    // away.
    for (int i = 0; i < 6; ++i)
        Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_NEAR(double(Stacks()), 2, 1e-9);
    EXPECT_THAT(QuinnavelPlateausOfPellowbrimHandler::GetDescriptionBreakdown(&hero),
        testing::StartsWith("Current Rush Stacks: 2\nAreas until next Stack: 3\n"));
    // Offline progress adds its third too: 2 becomes 2 1/3, and two areas are left until the next
    // stack. The favor of 1.5e6 shows up as exponent 6.
    Party().Events().FireOfflineAreasCompleted(1, 2, 1);
    EXPECT_NEAR(double(Stacks()), 2 + 1. / 3, 1e-9);
    EXPECT_EQ(QuinnavelPlateausOfPellowbrimHandler::GetDescriptionBreakdown(&hero),
        "Current Rush Stacks: 2\nAreas until next Stack: 2\nFavor exponent: 6\nBonus Multiplier: 200%\n"
        "Max Rush area: 12\nApprox. Rush area: 2\n");

    const Quad gold = Party().Controller()->ActiveCampaign().Gold();
    // Neither five areas skipped by another source nor four skipped by this one may pay gold; five
    // from this one do. The three calls together add just one stack, from 2 1/3 to 3 1/3.
    Party().Events().FireAreaSkippedWithSource(AreaSkipSourceFlag::Tarvu_UnnaturalHaste, 5);
    Party().Events().FireAreaSkippedWithSource(AreaSkipSourceFlag::Quinnavel_PlateausOfPellowbrim, 4);
    EXPECT_EQ(Party().Controller()->ActiveCampaign().Gold(), gold);
    Party().Events().FireAreaSkippedWithSource(AreaSkipSourceFlag::Quinnavel_PlateausOfPellowbrim, 5);
    EXPECT_GT(Party().Controller()->ActiveCampaign().Gold(), gold);
    EXPECT_NEAR(double(Stacks()), 3 + 1. / 3, 1e-9);
    ability->UnApplyDestroy();
    EXPECT_EQ(QuinnavelPlateausOfPellowbrimHandler::GetDescriptionBreakdown(&hero), "");
}

TEST_F(Quinnavel, RushesOnce)
{
    const auto setStacks = [](Quad to) {
        UserData::Instance().StatHandler().SetStatValue("quinnavel_plateaus_of_pellowbrim_areas"_sym, to);
    };
    SetFavor(1e4);
    setStacks(40);
    const Ref<Effect> ability = Grant(92343);
    // Come without a health argument gives 1e9, far more than can be dealt here. The monster is
    // hurt but survives, so the area isn't completed and no rush starts.
    Monster& strong = Come({1000, 500});
    LetAttack(1001);
    Run(10);
    EXPECT_LT(strong.Health(), 1e9);
    EXPECT_EQ(Level(), 1) << "nobody would die";
    strong.KillMonster({.ForceKillNow = true});
    // With health 1 it dies quickly and completes area 1. The rush then goes from level 2 to 9.
    Come({1000, 500}, 1);
    Run(20);
    EXPECT_EQ(Level(), 9) << "the first is completed, seven are skipped";
    EXPECT_EQ(Stat("quinnavel_superior_horsepower"_sym), 7);
    // The 40 stacks are spent, and the eight areas passed already count towards new ones: 8 times
    // a third.
    EXPECT_NEAR(double(Stacks()), 8. / 3, 1e-9);
    // Stacks and favor are ample again, yet the level has to stay at 9 because the rush has been
    // used.
    setStacks(40);
    SetFavor(1e8);
    Come({1000, 500}, 1);
    Run(20);
    EXPECT_EQ(Level(), 9);
    ability->UnApplyDestroy();
}

TEST_F(Quinnavel, RushesWhereNobodySeesIt)
{
    Party().SetHeadlessGameMode(false);
    SetFavor(1e4);
    UserData::Instance().StatHandler().SetStatValue("quinnavel_plateaus_of_pellowbrim_areas"_sym, 40);
    const Ref<Effect> ability = Grant(92343);
    Come({1000, 500}, 1);
    LetAttack(1001);
    Run(20);
    EXPECT_EQ(Level(), 9);
    EXPECT_FALSE(hero.Attacking());
    ability->UnApplyDestroy();
}

TEST_F(Quinnavel, RunsOverTheField)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const Ref<Effect> effects = Grant(92344);
        const float y = Place().HeroGraphic().Y();
        // Offsets of 50 above and below the hero's line are within reach of the run, 160 is not.
        Monster &near = Come({900, y + 50}), &last = Come({1800, y - 50}), &aside = Come({1200, y + 160});
        Strike(92345, 6);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
        for (Monster* const monster : {&near, &last}) {
            // Exact equality with one Damage value means that each was struck once, not on the way
            // there and again on the way back.
            EXPECT_EQ(1e9 - monster->Health(), Damage(92345));
            EXPECT_TRUE(monster->Stunned());
        }
        EXPECT_EQ(aside.Health(), 1e9);
        EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
        Run(7);
        EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
        effects->UnApplyDestroy();
        // Clears the field, so that the next round meets only its own three monsters at full
        // health.
        GetArea().KillAllMonsters();
    }
}

TEST_F(Quinnavel, ChargesTwice)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        // The two nearer monsters take one hit each; the one at 1700 must keep its full 1e9.
        Monster &first = Come({900, 500}), &next = Come({1100, 500}), &far = Come({1700, 500});
        Strike(92346, 25);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
        EXPECT_EQ(1e9 - first.Health(), Damage(92346));
        EXPECT_EQ(1e9 - next.Health(), Damage(92346));
        EXPECT_EQ(far.Health(), 1e9);
        GetArea().KillAllMonsters();
    }
}
