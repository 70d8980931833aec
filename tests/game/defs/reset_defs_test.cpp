/*
 * Feeds JSON to the reset currency, upgrade and tier definitions and checks how a repeated read,
 * the account's own data and the links between definitions behave. A currency takes its definition
 * through ReadData and the account's amounts and conversions through ReadUserData, and the two
 * treat absent keys differently. Tiers and upgrades are loaded together through the shared
 * OstvarsGameDataSet, which ties a tier to its upgrades.
 */
#include "base/text.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_effect.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(ResetCurrencyDef, KeepsTheAccountsConversions)
{
    const auto favor = New<ResetCurrencyDef>();
    favor->ReadData(Json::Parse(R"({"id": 3, "name": "Favor of the Fens",
        "properties": {"can_convert_to": true, "convert_to_all": true}})")
            .value());
    // This record has no id, and the 3 from the first read stays. Its empty properties do count,
    // however, and take ConvertToAll back to false.
    favor->ReadData(Json::Parse(R"({"short_name": "Fens", "properties": {}})").value());
    EXPECT_TRUE(favor->ID == 3 && favor->IsPermanent && !favor->ConvertToAll);

    EXPECT_TRUE(favor->GetAllConvertToCurrencies().empty() && !favor->GetMostRecentConvertData());
    // Currency 7 stands in convert_data, while 8 and 9 appear just in the history of past
    // conversions. The history has two entries at the latest time, 300, and earned comes both as a
    // plain number and as amounts by currency id.
    favor->ReadUserData(Json::Parse(R"({"current_amount": 9, "total_spent": 250, "convert_start_time": 30,
        "hard_force_convert": true, "convert_data": [{"currency_id": 7, "amount": 5}],
        "converted_currency": [{"time": 100, "currency_id": 7, "earned": 12.5},
            {"time": 300, "currency_id": 8, "earned": {"8": 1, "9": 2}}, {"time": 300, "currency_id": 9}]})")
            .value());
    // Of the 250 spent in total, 3 are the cost, which leaves 247 from the reset.
    EXPECT_TRUE(favor->GetResetCost() == 3 && favor->GetAmountFromReset() == 247);
    // Past conversions don't open a currency for converting, so 8 is missing here.
    EXPECT_THAT(favor->GetAllConvertToCurrencies(), ElementsAre(7));
    EXPECT_TRUE(favor->CanConvertTo(7) && !favor->CanConvertTo(8));
    // Both entries at time 300 are the latest; the one listed first wins, so the result is 8 and
    // not 9.
    EXPECT_EQ(favor->GetMostRecentConvertData()->ResetCurrencyID, 8);
    EXPECT_EQ(favor->GetMostRecentConvertData()->EarnedByCurrencyID.Get(9), 2);
    // The start time counts in seconds from the read, so the check allows one second to pass.
    EXPECT_NEAR(favor->GetTimeUntilCanConvert(), 30, 1);
    EXPECT_EQ(favor->GetTimeUntilForceConvert(), 0);
    // An empty account record clears what the last one set, unlike an absent id in the definition.
    favor->ReadUserData(Json::Parse("{}").value());
    EXPECT_TRUE(!favor->HardForceConvert && favor->CurrentAmount == 0);
}

TEST(ResetCurrencyDef, HasANameForOne)
{
    const auto favor = New<ResetCurrencyDef>();
    // Without a name of its own for one, the currency uses its plain name for every amount.
    favor->ReadData(Json::Parse(R"({"name": "Wicks"})").value());
    EXPECT_EQ(favor->NameFor("1"), "Wicks");
    favor->ReadData(Json::Parse(R"({"properties": {"name_of_one": "Wick"}})").value());
    EXPECT_EQ(favor->NameFor("1"), "Wick");
    // The text must be exactly "1" to count as one; "1.2M" merely begins with it.
    EXPECT_EQ(favor->NameFor("1.2M"), "Wicks");
}

// An effect that names a missing definition, or is no record.
TEST(ResetDefs, LeaveOutEffectsThatAreNone)
{
    const auto favor = New<ResetCurrencyDef>();
    // The first entry points to effect 77, which is not defined here, and the second is a number.
    // The third alone becomes an effect.
    favor->ReadData(Json::Parse(R"({"effects": ["effect_def,77", 5, "global_dps_multiplier_mult,1"]})").value());
    EXPECT_EQ(favor->Effects.size(), 1u);
    const auto blessing = New<ResetUpgradeDef>();
    blessing->ReadData(Json::Parse(R"({"effects": [null, {"effect_string": "gold_multiplier_mult,5"}]})").value());
    EXPECT_EQ(blessing->Effects.size(), 1u);
}

TEST(ResetTierDef, HasTheBlessingsOfItsFavor)
{
    const auto& definitions = OstvarsGameDataSet::Instance();
    // The data is read twice so that a tier which listed its upgrade again on the second read
    // would show two of them. Upgrade 6 shares the tier id 2 but has currency 4, so it must stay
    // out: both ids have to match.
    for (int time = 0; time < 2; ++time)
        OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({
            "reset_tier_defines": [{"id": 1, "reset_currency_id": 3, "tier_id": 2}],
            "reset_upgrade_defines": [{"id": 5, "reset_currency_id": 3, "tier_id": 2, "type": 2, "levels": 4,
                "cost": {"base_cost": 10, "scaling": 1.5},
                "effects": [{"effect_string": "gold_multiplier_mult,$replace", "per_level": 20, "value_suffix": ""}]},
                {"id": 6, "reset_currency_id": 4, "tier_id": 2}]})")
                                                    .value(),
            true);
    const ResetTierDef& tier = *definitions.GetResetTierDefByID(1);
    ASSERT_EQ(tier.UpgradeDefs.size(), 1u);
    ResetUpgradeDef& blessing = *tier.UpgradeDefs[0];
    EXPECT_TRUE(blessing.Type == ResetUpgradeType::Global && blessing.CurrentCountNewline);
    // 10 x 1.5 x 1.5 is 22.5, and the cost comes out as the whole number 22.
    EXPECT_EQ(blessing.GetCost().GetLevelCost(2), 22);
    ASSERT_EQ(blessing.Effects.size(), 1u);
    EXPECT_TRUE(blessing.Effects[0]->PerLevel == 20 && blessing.Effects[0]->ValueSuffix.empty());

    // The copy must own its upgrades. If it shared them with the tier, the progress of 3 set here
    // would also be counted in the definition.
    const auto own = tier.Copy();
    own->UpgradeDefs[0]->Progress = 3;
    EXPECT_EQ(own->GetAmountUpgradesPurchased(), 3);
    EXPECT_EQ(tier.GetAmountUpgradesPurchased(), 0);
}

}
