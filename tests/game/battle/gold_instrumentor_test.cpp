/*
 * Checks the recorder of damage and gold: that it collects during a fight while active, how it
 * writes its report, and how it averages samples of time and amount.
 */
#include "game/battle/gold_instrumentor.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

using GoldInstrumentorTest = BattleParty;

TEST_F(GoldInstrumentorTest, MeasuresAFight)
{
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
    const auto measured = New<GoldInstrumentor>(Party().GetActiveCampaignData());
    measured->Activate();
    Run(60);
    measured->TimeElapsed(60);
    EXPECT_FALSE(measured->TotalDamageByHero.IsEmpty());
    EXPECT_FALSE(measured->MonstersHitByHero.IsEmpty());
    EXPECT_FALSE(measured->MonstersKilled.empty());
    EXPECT_EQ(measured->TotalDamage.size(), measured->RealDamage.size());

    measured->Rows.push_back({.Time = 0.5, .EventName = "begun", .GoldRate = 1234});
    const std::string report = measured->GetData();
    // The text is a heading and one row. 11 + 2 * 6 = 23 columns need 22 tabs in each.
    EXPECT_EQ(std::ranges::count(report, '\t'), 2 * 22); // 11 columns and 6 for each hero
    EXPECT_NE(report.find("\n.50\tbegun\t0\t0\t0\t0\t1.23e03\t"), std::string::npos) << report;

    measured->Deactivate();
    // Once deactivated, it must add no samples although the fight goes on.
    const std::size_t before = measured->TotalDamage.size();
    Run(20);
    EXPECT_EQ(measured->TotalDamage.size(), before);
}

TEST_F(GoldInstrumentorTest, Averages)
{
    Begin({.heroes = {{.id = 1001}}});
    const GoldInstrumentor::Samples samples{{0, 10}, {5, 2}, {10, 7}, {15, 3}, {20, 1}};
    // With true, the three smallest amounts count: (1 + 2 + 3) / 3 = 2. With false, the last three
    // do: 7 + 3 + 1 = 11.
    EXPECT_DOUBLE_EQ(GoldInstrumentor::GetAverageDiscardingTop(samples, 3, true), 2);
    EXPECT_DOUBLE_EQ(GoldInstrumentor::GetAverageDiscardingTop(samples, 3, false), 11.0 / 3);
    EXPECT_DOUBLE_EQ(GoldInstrumentor::GetAverageDiscardingTop(samples, 1, true), 1);
    EXPECT_DOUBLE_EQ(GoldInstrumentor::GetAverageDiscardingTop({}, 3, true), 0);

    const auto measured = New<GoldInstrumentor>(Party().GetActiveCampaignData());
    measured->Activate();
    EXPECT_DOUBLE_EQ(measured->GetAveragePerSecond(samples, 60), 0);
    measured->TimeElapsed(20);
    // The divisor is the shorter of window and time measured: 23 over 20 seconds, not 60. A window
    // of 10 takes the samples from 10 to 20.
    EXPECT_DOUBLE_EQ(measured->GetAveragePerSecond(samples, 60), 23.0 / 20);
    EXPECT_DOUBLE_EQ(measured->GetAveragePerSecond(samples, 10), 11.0 / 10);
    measured->Deactivate();
    measured->Activate(); // what was before no longer counts
    measured->TimeElapsed(10);
    // Measuring began again at 20, so just the last sample counts.
    EXPECT_DOUBLE_EQ(measured->GetAveragePerSecond(samples, 60), 1.0 / 10);
}

}
