/*
 * Checks what adventures, campaigns and rewards make of their JSON records. AdventureTest loads a
 * small set of definitions into the shared data set before each of its tests, and Get looks
 * adventures up there by id. Progress is read into a copy of the campaign, which must leave the
 * shared definitions as they were. The reward tests parse records directly, and the last test
 * takes its areas from the campaign of a running party.
 */
#include "game/defs/campaigns/adventure_def.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/ui_constants.h"
#include "tests/game/battle/battle_party.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

// Keeps the order of the input, so a comparison with ElementsAre checks the sorting as well as the
// members.
std::vector<std::int32_t> IDs(const auto& definitions)
{
    std::vector<std::int32_t> ids;
    for (const auto& definition : definitions)
        ids.push_back(definition->ID);
    return ids;
}

// A campaign with an adventure, two variants, one for free play and one that is locked.
struct AdventureTest : testing::Test {
    OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();

    void SetUp() override
    {
        // Location 9 points to map 99, which has no definition, and the locked adventure 13 uses
        // that location.
        definitions.ReadData(Json::Parse(R"({
            "campaign_defines": [{"id": 1, "name": "Fens", "icon_graphic_id": 6}],
            "location_defines": [{"id": 1, "map_id": 3}, {"id": 2, "map_id": 4}, {"id": 9, "map_id": 99}],
            "map_defines": [{"id": 3}, {"id": 4, "properties": {"paths": ["a"]}}],
            "patron_defines": [{"id": 2, "name": "Blot"}],
            "adventure_defines": [
                {"id": 10, "campaign_id": 1, "location_id": 1, "name": "Wet Boots",
                    "requirements_text": "a\r\n b", "restrictions_text": "No restrictions",
                    "objectives": [{"condition": "complete_area", "area": 50, "display_area": 75}],
                    "patron_objectives": {"2": {"1": [{"condition": "complete_area", "area": 200, "display_area": 9}]}},
                    "rewards": [{"reward": "reset_currency", "amount": "1500"}, {"reward": "red_rubies"}],
                    "game_changes": [{"type": "formation_saves_campaign_id", "id": 4}],
                    "costs": [{"cost": "gold", "amount": 5}]},
                {"id": 11, "campaign_id": 1, "location_id": 2, "variant_adventure_id": 10, "name": "Wetter"},
                {"id": 12, "campaign_id": 1, "location_id": 1, "variant_adventure_id": 10, "repeatable": 1,
                    "name": "Free Play", "allow_emergence": true},
                {"id": 13, "campaign_id": 1, "location_id": 9, "variant_adventure_id": 10,
                    "costs": [{"cost": "event_tokens", "event_id": 3, "amount": 9},
                        {"cost": "event_tokens", "event_id": 4, "amount": 2500}]}]})")
                                 .value(),
            true);
    }
    AdventureDef& Get(std::int32_t id) { return *definitions.GetAdventureDefByID(id); }
};

TEST_F(AdventureTest, ReadsWhatItAsksAndGives)
{
    const AdventureDef& boots = Get(10);
    // The Windows line break and the space after it are reduced to a single line feed.
    EXPECT_EQ(boots.RequirementsText, "a\nb");
    EXPECT_EQ(boots.RestrictionsText(), "No restrictions");
    EXPECT_EQ(boots.GetRestrictionsText(nullptr), "No restrictions");
    // The goal is display_area, 75, and not the 50 of the condition itself. For the patron's first
    // tier the result is 200, although display_area is 9 there. The second tier has no objectives,
    // so it falls back to 75.
    EXPECT_EQ(boots.GetAreaGoal(nullptr, 0), 75);
    EXPECT_EQ(boots.GetAreaGoal(definitions.GetPatronDefByID(2), 1), 200);
    EXPECT_EQ(boots.GetAreaGoal(definitions.GetPatronDefByID(2), 2), 75);
    EXPECT_EQ(boots.GetResetCurrencyBonus(), Quad(1500));
    EXPECT_EQ(boots.GetFormationSavesCampaignId(), 4);
    EXPECT_TRUE(boots.IsPatronEligible() && boots.UserSatisfiesCost());
    // With two costs in event tokens the later one stays: event 4 and 2500 tokens, not event 3 and
    // 9.
    EXPECT_TRUE(Get(13).EventID == 4 && Get(13).EventTokenCost == 2500 && !Get(13).IsPatronEligible());
}

TEST_F(AdventureTest, KnowsItsVariants)
{
    // The repeatable adventure 12 is free play and isn't counted as a variant. A series lists the
    // variants first and the base adventure last, even when a variant is asked for it.
    EXPECT_THAT(IDs(Get(10).Variants()), ElementsAre(11, 13));
    EXPECT_THAT(IDs(Get(11).Series()), ElementsAre(11, 13, 10));
    // A free play adventure puts the name of its base adventure in front, while an ordinary
    // variant shows just its own.
    EXPECT_EQ(Get(12).DisplayName(nullptr), "Wet Boots - Free Play");
    EXPECT_EQ(Get(11).DisplayName(nullptr), "Wetter");
}

TEST_F(AdventureTest, HasTheRulesOfAnEventForThoseWhoSeeIt)
{
    UserData& user = UserData::Instance();
    user.SpecialEvents().ReadData(*Json::Parse(R"({"event_details": [{
        "event_id": 1, "event_instance": 1, "active": 1, "ends_in": 9000, "user_data": {}, "details": {
            "is_emergence_event": true, "game_changes": [{"type": "dont_show_objective"}]}}]})"));
    EXPECT_FALSE(Get(12).GetGameRules(nullptr)->DontShowObjective) << "players who have never reset see no events";
    // One reset is enough to make the event visible. Its rule then reaches adventure 12, which
    // allows emergence, without the definitions being read again.
    user.StatHandler().Resets = 1;
    EXPECT_TRUE(Get(12).GetGameRules(nullptr)->DontShowObjective);
}

TEST_F(AdventureTest, ACampaignsCopyHasAPartysProgress)
{
    const auto campaign = definitions.GetCampaignDefByID(1)->Copy();
    campaign->ReadUserData(Json::Parse(R"({"available_adventure_ids": [11, 10, 12], "locked_adventure_ids": [13, 77],
        "completed_adventure_ids": [10], "adventure_difficulties": {"10": 2, "11": 1},
        "patron_adventure_difficulties": {"2": {"10": 3}},
        "available_patron_adventure_ids": {"10": {"2": [1, 2]}, "11": {"2": [1]}, "x": {}}})")
            .value());
    // At tier 1 of patron 2 both adventures are listed; at tier 2 only 10 is, because the tiers of
    // 11 are [1]. The key "x" is no id and is passed over.
    EXPECT_THAT(campaign->GetAvailableAdventureIDs(2, 1), ElementsAre(10, 11));
    EXPECT_THAT(campaign->GetAvailableAdventureIDs(2, 2), ElementsAre(10));
    // Adventure 11 is open without a patron and still locked at tier 2 of patron 2.
    EXPECT_TRUE(campaign->IsAdventureLocked(13, 0, 0) && campaign->IsAdventureLocked(11, 2, 2));
    EXPECT_FALSE(campaign->IsAdventureLocked(11, 0, 0));
    EXPECT_FLOAT_EQ(campaign->GetCampaignProgress(0), 1 / 3.0f);
    // Adventures 10 and 12 share map 3, which is listed once, and the undefined map 99 doesn't
    // appear.
    EXPECT_THAT(IDs(campaign->AvailableMaps), ElementsAre(4, 3));

    const AdventureDef& own = *campaign->Adventures()[0];
    EXPECT_TRUE(own.ID == 10 && own.BaseCompleted());
    // The completion was recorded in the copy's own adventure, not in the shared definition.
    EXPECT_FALSE(Get(10).BaseCompleted());
    EXPECT_EQ(campaign->GetAdventureDifficulty(10, 0), AdventureDifficulty::Challenging);
    EXPECT_EQ(campaign->GetAdventureDifficulty(10, 2), AdventureDifficulty::Deadly) << "the patron wants more";
    // Patron 2 has no difficulty for adventure 11, so the base value 1 applies, which is Fair.
    EXPECT_EQ(campaign->GetAdventureDifficulty(11, 2), AdventureDifficulty::Fair);
    EXPECT_TRUE(campaign->IsPermanentCampaign() && campaign->GamepadMapGraphicID == 6);
}

TEST(AdventureRewardData, ReadsOneReward)
{
    const auto read = [](std::string_view record) {
        const auto reward = New<AdventureRewardData>();
        reward->ReadData(Json::Parse(record).value());
        return reward;
    };
    EXPECT_EQ(read(R"({"reward": "generic", "name": "Hat"})")->GetAmount(), Quad(1));
    // When a record has both, count wins over amount; with neither, as above, the amount is 1.
    EXPECT_EQ(read(R"({"amount": 5, "count": 7})")->GetAmount(), Quad(7));
    // A skin id decides the type even though the record calls itself a chest.
    EXPECT_EQ(read(R"({"reward": "chest", "skin_id": 3})")->Type, RewardType::Skin);
    EXPECT_EQ(read(R"({"stat": "corrupted_gems_earned"})")->Type, RewardType::CorruptedGems);
    // A list of chest types replaces the single chest_type_id instead of adding to it.
    EXPECT_THAT(
        read(R"({"reward": "chest", "chest_type_id": 5, "chest_type_ids": [7, 8]})")->ChestIDs, ElementsAre(7, 8));
    EXPECT_EQ(read(R"({"dynamic": true, "formula": "AREA*2"})")->GetAmount(), Quad(0)) << "no party";
}

TEST(AdventureRewardData, ReadsTheSummaryOfAReset)
{
    const auto rewards = AdventureRewardData::ParseRewardsData(Json::Parse(R"({"chests": {"1": 3, "x": 1, "2": 1},
        "red_rubies": 50, "unknown": 1, "stat_changes": {"a": {"before": 10, "after": 25, "graphic_id": 4}, "b": {}},
        "reset_currency": 1, "amount": 2000, "show_in_display": false})")
            .value());
    // Chests 1 and 2, the rubies, stat "a" and the reset currency make five. The chest key "x",
    // the unknown entry and the empty stat "b" add nothing.
    ASSERT_EQ(rewards.size(), 5u);
    EXPECT_THAT(rewards[1]->ChestIDs, ElementsAre(2));
    EXPECT_EQ(rewards[2]->GetAmount(), Quad(50));
    EXPECT_EQ(rewards[2]->GraphicID, UIConstants::GemGraphicID) << "the results show what was won";
    // A stat change is worth the difference between its two values: 25 - 10 = 15.
    EXPECT_EQ(rewards[3]->GetAmount(), Quad(15));
    // The separate amount of 2000 takes the place of the 1 given as reset_currency.
    EXPECT_TRUE(rewards[4]->GetAmount() == 2000 && !rewards[4]->ShowInDisplay);
}

}

TEST_F(BattleParty, GoesThroughTheAreasAgain)
{
    Begin({.heroes = {{.id = 1001}}});
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    AdventureDef& adventure = *campaign.GetAdventureDef();
    const std::int32_t count = adventure.BaseNumAreas();
    // With a single area every level would share its definition, and the comparison below would
    // prove nothing.
    ASSERT_GT(count, 1);
    const Ref<AreaLevel> first = adventure.GetAreaByLevel(campaign, 1);
    // Levels wrap around: the one after the last area uses the first definition again, but as an
    // AreaLevel object of its own.
    const Ref<AreaLevel> again = adventure.GetAreaByLevel(campaign, count + 1);
    EXPECT_EQ(first->GetAreaDef().ID, again->GetAreaDef().ID);
    EXPECT_NE(first, again);
    EXPECT_EQ(adventure.GetAreaByLevel(campaign, 1), first) << "kept by the campaign data";
    // Levels count from 1, so 0 has no area and gives null.
    EXPECT_EQ(adventure.GetAreaByLevel(campaign, 0), nullptr);
}
