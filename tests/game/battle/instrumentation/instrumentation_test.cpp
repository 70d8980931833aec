/*
 * Checks the sample statistics behind measured damage and gold, first on small lists and then in a
 * running fight. The list tests put samples one second apart and ask for averages, trends and
 * rates. The battle test fights for 200 seconds, then switches the measuring off and on to see
 * that it can start from stored averages, and from neutral ones when those are cleared.
 */
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// As a lower limit of time it lets every sample through.
constexpr double always = -std::numeric_limits<double>::infinity();

SampleList EachSecond(std::initializer_list<double> values)
{
    SampleList list;
    double time = 0;
    // The clock moves before each sample, so the first one lies at second 1, not 0.
    for (const double value : values)
        list.Add(++time, value, {});
    return list;
}

}

TEST(SampleList, AveragesWhatIsNew)
{
    SampleList list = EachSecond({2, 8, 5});
    EXPECT_EQ(list.AverageOfNewest(100, always), 3.5); // without the highest
    // A lone sample isn't dropped, though it is the highest.
    EXPECT_EQ(list.AverageOfNewest(1, always), 5);
    EXPECT_EQ(list.AverageOfNewest(100, 4), 0);
    EXPECT_TRUE(list.AverageSince(2) == 6.5 && list.SumSince(always) == 15 && list.CountSince(3) == 1);
    list.RollBack(1, {.LeastCount = 2});
    EXPECT_EQ(list.Count(), 2u);
    for (int i = 0; i < 10; ++i)
        list.Add(1000, 1, {});
    EXPECT_EQ(list.Count(), 10u);
}

TEST(SampleList, FindsTrends)
{
    EXPECT_EQ(EachSecond({}).TrendAt(9, always), std::nullopt);
    // Four samples give their mean, 12 / 4. Five rising by 2 a second are extended as a line to 11
    // at second 6, and the stray 90 doesn't bend it.
    EXPECT_EQ(EachSecond({1, 2, 3, 6}).TrendAt(9, always), Quad(3));
    EXPECT_NEAR(static_cast<double>(*EachSecond({1, 3, 5, 7, 9}).TrendAt(6, always)), 11, 1e-9);
    EXPECT_NEAR(static_cast<double>(*EachSecond({1, 3, 5, 7, 9, 90}).TrendAt(5, always)), 9, 1e-9);
}

TEST(SampleList, TellsAmountsPerSecond)
{
    const auto rate = [](const SampleList& list) {
        return static_cast<double>(list.PerSecond({.Now = 10, .Seconds = 60, .Since = always}, 7));
    };
    EXPECT_EQ(rate(EachSecond({})), 7);
    // One sample of 50 counts over the ten seconds up to Now and gives 5. The 7 is the fallback,
    // for an empty list as for two samples.
    EXPECT_EQ(rate(EachSecond({50})), 5);
    EXPECT_EQ(rate(EachSecond({50, 50})), 7);
    EXPECT_NEAR(rate(EachSecond({10, 10, 10, 10})), 10, 1e-9);
}

TEST_F(BattleParty, MeasuresItsDamage)
{
    GameSettings::Instance().BetterOfflineGold = true;
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}});
    InstrumentationHandler& measured = Party().GetActiveCampaignData().GetInstrumentationHandler();
    HeroDef& hero = GetHero(1001).Def();
    EXPECT_EQ(measured.LatestAverageGoldMultiplier(), 1);
    measured.Activate();
    EXPECT_FALSE(measured.GetHeroInstrumentedOnlyDPS(hero, InstrumentedDPSType::LowPass));
    Run(200);
    // Ten damage a level and second; one monster at a time.
    EXPECT_NEAR(static_cast<double>(*measured.GetHeroInstrumentedOnlyDPS(hero, InstrumentedDPSType::PlainAvg)), 50, 10);
    EXPECT_NEAR(static_cast<double>(measured.GetLatestAverageDamageMultiplier(hero)), 1, 0.01);
    EXPECT_EQ(measured.GetLatestAverageNumHits(hero), 1);
    EXPECT_GT(measured.GetRecentDamage(&GetHero(1001), 60), 1000);
    double seconds = 0;
    EXPECT_GT(measured.GetGoldGainedInWindow(120, seconds), 0);
    EXPECT_GT(seconds, 100);
    EXPECT_TRUE(Party().StatHandler().InstrumentedHeroDamageMultipliers.Contains(1001));
    measured.Deactivate();
    EXPECT_EQ(measured.GetRecentDamage(&GetHero(1001), 60), 0);
    measured.Activate();
    // Deactivate has dropped the recent damage, so the averages have to come from the party's
    // stored stats, which is why the second round clears those first.
    measured.PrimeStats();
    EXPECT_NEAR(static_cast<double>(measured.GetLatestAverageDamageMultiplier(hero)), 1, 0.01);

    measured.Deactivate();
    Party().StatHandler().ClearInstrumentedStats();
    measured.Activate();
    measured.PrimeStats();
    EXPECT_EQ(measured.LatestAverageGoldMultiplier(), 1) << "or time away would bring nothing";
    EXPECT_EQ(measured.GetLatestAverageDamageMultiplier(hero), 1);
}
