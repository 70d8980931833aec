/*
 * Checks achievements, click skins and challenges: how their goals are parsed from text, how
 * progress is measured against them and when they are active. Definitions are read from short JSON
 * records, mostly through Read from read_def.h. Challenges get their weeks and their standing in
 * time from the set that holds them, or are made alone with null arguments. The last test replaces
 * the global clock and has to put it back.
 */
#include "base/clock.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using engine::Utils::ComparisonOp;

namespace
{

TEST(AchievementDef, ReadsWhatMustBeReached)
{
    struct Case {
        std::string_view text, stat;
        ComparisonOp comparison;
        double goal;
    };
    // The text splits into stat, comparison and goal, and commas in the number are dropped. If the
    // comparison or the stat is missing, everything falls back to an empty stat and >= 0, even in
    // ">=5", which does have a number.
    for (const Case& c : {Case{"kills>=2,500", "kills", ComparisonOp::GTE, 2500},
             Case{"gold<1e6", "gold", ComparisonOp::LT, 1e6}, Case{"x>5", "x", ComparisonOp::GT, 5},
             Case{"nothing", "", ComparisonOp::GTE, 0}, Case{">=5", "", ComparisonOp::GTE, 0}}) {
        const auto achievement = New<AchievementDef>();
        achievement->ReadData(Json::Dictionary{{"requirements"_sym, Json(c.text)}});
        EXPECT_EQ(achievement->AchievementStatName, Symbol(c.stat)) << c.text;
        EXPECT_EQ(achievement->Comparison, c.comparison) << c.text;
        EXPECT_EQ(achievement->RequiredAchievementValue, Quad(c.goal)) << c.text;
    }
}

TEST(AchievementDef, WritesItsGoalIntoTheDescription)
{
    // The raw string needs its own delimiter, because the description contains a parenthesis
    // followed by a quote, which would end a plain one.
    const auto achievement = Read<AchievementDef>(R"json({"id": 3, "description": "Kill $(amount)",
        "requirements": "kills>=20", "properties": {"hidden": false}})json");
    EXPECT_EQ(achievement->Description(), "Kill 20");
    EXPECT_EQ(achievement->GetQuestLogDescription(true), "Kill <b>20</b>");
    EXPECT_TRUE(achievement->Hidden() && achievement->Category == "Other" && achievement->Key() == "AchievementDef_3");
    EXPECT_FALSE(achievement->GetEventID());
    EXPECT_EQ(Read<AchievementDef>("{}")->Category, "");
}

TEST(ClickSkinDef, ShowsItsConsoleIconOnCards)
{
    const auto skin = Read<ClickSkinDef>(R"({"name": "Spark", "details": {"icon_id": 3, "console_icon_id": 4}})");
    // The console icon 4 goes before the ordinary icon 3.
    EXPECT_EQ(skin->GetChestCardDef()->CardGraphic, 4);
    EXPECT_EQ(skin->Description, "A skin for click damage!");
    EXPECT_EQ(skin->ParticleEffect, "none"_sym);
}

TEST(ChallengeSetDef, HasChallengesInWeeks)
{
    // Times are seconds from now, so the set and week 1 are running, and week 2 begins in 50
    // seconds.
    const auto set = Read<ChallengeSetDef>(R"({"id": 5, "start_seconds": -10, "end_seconds": 90, "details": {
        "patron_id": 2, "weeks": [{"week_id": 1, "start_seconds": -5, "end_seconds": 50},
            {"week_id": 2, "start_seconds": 50, "end_seconds": 90}],
        "challenges": [{"challenge_id": 1, "week_id": 1}, {"challenge_id": 2, "week_id": 2},
            {"challenge_id": 3, "week_id": 3}]}})");
    EXPECT_TRUE(set->Active() && set->Weeks[1]->IsLastWeek && !set->Weeks[0]->IsLastWeek);
    EXPECT_EQ(set->Weeks[0]->TitleText, "Weekly Challenges");
    EXPECT_TRUE(set->Challenges[0]->IsActive());
    EXPECT_TRUE(!set->Challenges[1]->IsActive() && set->Challenges[1]->Future());
    // Week 3 does not exist, so this challenge has no week and is neither active nor past,
    // although the set itself is running.
    EXPECT_TRUE(!set->Challenges[2]->Week && !set->Challenges[2]->IsActive() && !set->Challenges[2]->Past());
    EXPECT_EQ(set->Challenges[2]->StatKey(), "5-3");
}

TEST(ChallengeDef, ReadsWhatItCounts)
{
    const auto read = [](std::string_view record) {
        const auto challenge = New<ChallengeDef>(nullptr, nullptr);
        challenge->ReadData(Json::Parse(record).value());
        return challenge;
    };
    const auto kills = read(R"({"ref_stat": "pid|kills,5", "linked_stat": "gold", "goal": 20, "points": 3,
        "description": "Kill $goal"})");
    // The prefix "pid|" is cut off and the linked stat is added at the end. The parameters keep
    // their leading comma and do not include the linked stat. Another prefix, such as "x|" below,
    // stays.
    EXPECT_TRUE(kills->RefStat == "kills,5,gold" && kills->RefStatBase == "kills"_sym && kills->RefStatParams == ",5");
    EXPECT_EQ(read(R"({"ref_stat": "x|kills"})")->RefStat, "x|kills");
    EXPECT_EQ(kills->GetDisplayDescription(true), "Kill <b>20</b>");
    kills->SetUserStatValue(5);
    // With 5 of 20 a quarter is done, but points are given for the whole goal alone.
    EXPECT_TRUE(!kills->Complete && kills->UserPoints() == 0 && kills->PercentComplete() == 0.25f);
    kills->SetUserStatValue(50);
    // The value stops at the goal, so 50 is kept as 20.
    EXPECT_TRUE(kills->Complete && kills->UserPoints() == 3 && kills->UserStatValue() == 20);
    // A copy takes over the definition but not the progress.
    EXPECT_TRUE(!kills->Copy()->Complete && kills->Copy()->Points == 3);

    // Both numbers are too large for a float. The division has to come before the conversion,
    // since infinity by infinity is no number and would fail the comparison.
    const auto gold = read(R"({"goal": "1e60"})");
    gold->SetUserStatValue(1e45);
    EXPECT_LT(gold->PercentComplete(), 0.01f);

    // The digits of the id carry the data: 1 is the quest type, 23 the group and 4 the index in
    // it, while the last three, 234, are the daily index.
    const auto daily = read(R"({"challenge_id": 1234, "daily": true, "seasonal": true})");
    EXPECT_EQ(daily->GetSeasonChallengeType(), SeasonChallengeType::Daily);
    const SeasonChallengeIdData& id = daily->IdData();
    EXPECT_TRUE(id.QuestType == 1 && id.GroupID == 23 && id.GroupIndex == 4 && id.DailyIndex == 234);
}

TEST(ChallengeDef, TimesOfABonusQuestGoOnWhenTheAccountIsReadAgain)
{
    // Being static, the variable can be used by a lambda without captures, which the clock takes
    // as its time source.
    static std::int64_t now = 0;
    base::Clock::Set([] { return now; });
    const auto quest = New<ChallengeDef>(nullptr, nullptr);
    quest->ReadData(Json::Parse(R"({"bonus": true, "end_seconds": 100})").value());
    now += 60000;
    // The clock counts milliseconds, so 60 of the 100 seconds are over. The copy must go on with
    // the remaining 40 and not start again at 100.
    EXPECT_EQ(quest->Copy()->BonusData()->TimeToEnd.TimeRemaining(), 40);
    // The clock is global, so the replacement must not outlast this test.
    base::Clock::Set(nullptr);
}

}
