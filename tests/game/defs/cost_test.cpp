/*
 * Checks how prices, growing prices and progress counts are read and worked out. A table of
 * records covers the different spellings of a cost, and later tests cover its text, its order of
 * importance and the arithmetic of ScalingCost and Progress. Only the sorting test loads the
 * shared data set, because that order comes from a game rule; the others build their objects
 * straight from a record.
 */
#include "game/defs/cost.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress.h"
#include "game/defs/requirement.h"
#include "game/defs/scaling_cost.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

Json Record(std::string_view text)
{
    return Json::Parse(text).value();
}

TEST(Cost, ReadsEveryWayOfSayingIt)
{
    // One spelling of a cost and the type, amount and id it must give. An unknown currency such as
    // shells becomes None but keeps its amount, gems win when gold is named too, and for chests
    // the count of 3 wins over the amount of 7.
    struct Case {
        std::string_view record;
        CostType type;
        Quad amount;
        std::int32_t id;
    };
    const Case cases[] = {
        {R"({"cost": "gems", "amount": 250})", CostType::Gems, 250, 0},
        {R"({"cost": "shells", "amount": 5})", CostType::None, 5, 0},
        {R"({"gold": 20, "gems": 10})", CostType::Gems, 10, 0},
        {R"({"cost": "gold", "amount": "1e30"})", CostType::Gold, 1e30, 0},
        {R"({"cost": "chests", "def_id": 4, "count": 3, "amount": 7})", CostType::Chests, 3, 4},
        {R"({"patron_currency": 50, "patron_id": 3})", CostType::PatronCurrency, 50, 3},
        {R"({"chest_type_id": 2, "count": 5})", CostType::Chests, 5, 2},
        {R"({"premium_item": 9, "amount": 4.99})", CostType::Fiat, 4.99, 9},
    };
    for (const Case& wanted : cases) {
        // The record text follows each check, so a failure tells which row it came from.
        const Cost cost(Record(wanted.record));
        EXPECT_EQ(cost.Type, wanted.type) << wanted.record;
        EXPECT_EQ(cost.Amount, wanted.amount) << wanted.record;
        EXPECT_EQ(cost.DefID, wanted.id) << wanted.record;
    }
}

TEST(Cost, IsWrittenWithItsCurrency)
{
    EXPECT_EQ(Cost(Record(R"({"cost": "gems", "amount": 250})")).String(), "250 Gems");
    EXPECT_EQ(Cost(Record(R"({"soft_currency": 1})")).String(), "1 Gem");
    EXPECT_EQ(Cost(Record(R"({"cost": "shells", "amount": 5})")).String(), "5");
    Cost price(Record(R"({"fiat": 4.5})"));
    EXPECT_TRUE(price.Met());
    EXPECT_EQ(price.GetAmountString(), "$4.5");
    price.RightSymbol = true;
    price.OverrideAmountString = "4,50 €";
    EXPECT_EQ(price.GetAmountString(), "4,50 €");
    // With a multiplier of 2 the override text no longer fits, so the amount is worked out anew:
    // 4.5 times 2 is 9, with the symbol on the right.
    EXPECT_EQ(price.GetAmountString(2), "9$");
    price.Amount = 0;
    EXPECT_EQ(price.GetAmountString(2), "Free");
}

TEST(Cost, IsSortedAsARuleSays)
{
    OstvarsGameDataSet::Instance().ReadData(Record(R"({"game_rule_defines": [{"rule_name": "cost_importance", "rule":
        {"by_importance": ["gold", "shells", "fiat"], "cost_sort_enabled": false}}]})"),
        true);
    // Shells is no known cost type and drops out, while the order of the others is kept.
    EXPECT_THAT(Cost::CostTypesByImportance(), testing::ElementsAre(CostType::Gold, CostType::Fiat));
    EXPECT_FALSE(Cost::NewCostSortEnabled());
}

TEST(ScalingCost, Grows)
{
    // 100 times 1.5 to the power of 3 is 337.5, and the fraction is cut off.
    EXPECT_EQ(ScalingCost(Record(R"({"base_cost": 100, "scaling": 1.5})")).GetLevelCost(3), 337);
    EXPECT_EQ(ScalingCost(Record(R"({"base_cost": 10})")).GetLevelCost(0), 10);
    // Without a scaling the factor is 0: level 0 still gives the base cost, as 0 to the power of 0
    // is 1, but level 1 gives nothing.
    EXPECT_EQ(ScalingCost(Record(R"({"base_cost": 10})")).GetLevelCost(1), 0);
}

TEST(Progress, ACountWithoutAGoalIsAll)
{
    Progress progress(Record(R"({"goal": 4})"));
    progress.SetCount(1);
    EXPECT_EQ(progress.Percent, 0.25f);
    // With no goal there is nothing to divide by, and the percentage goes to 1 instead.
    progress.Goal = 0;
    progress.SetCount(2);
    EXPECT_EQ(progress.Percent, 1);
}

}
