/*
 * Checks the words a player reads about an adventure, first on a single reward item and then on
 * the panel with requirements, rewards and the start button. The fixture defines one campaign with
 * five small adventures, and Texts flattens a tree of drawables into one string, so that a
 * comparison covers wording and order together. Both tests feed their records into one reused
 * widget, so leftovers of the record before would show up as well. The panel test changes the
 * party and the campaign as it goes, and its steps depend on their order.
 */
#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class AdventureDetails : public BattleParty
{
protected:
    AdventureDetails()
    {
        Logs = false;
        Define(R"({"patron_defines": [{"id": 1, "name": "Blot", "currency_name": "Inkwell"}],
            "reset_currency_defines": [{"id": 1, "name": "Wicks"}],
            "campaign_defines": [{"id": 50, "name": "Lamps", "reset_currency_id": 1}], "adventure_defines": [
            {"id": 51, "campaign_id": 50, "name": "Bell", "description": "Ring it.",
                "rewards": [{"reward": "red_rubies", "amount": 5}, {"reward": "chest", "show_in_display": false}]},
            {"id": 52, "campaign_id": 50, "name": "Bog", "rewards": [{"reward": "red_rubies", "amount": 5},
                {"reward": "red_rubies", "amount": 6}, {"reward": "red_rubies", "amount": 7}]},
            {"id": 53, "campaign_id": 50, "name": "Stroll", "repeatable": 1},
            {"id": 54, "campaign_id": 50, "name": "Fair", "costs": [{"cost": "event_tokens", "event_id": 7, "amount": 30}]},
            {"id": 55, "campaign_id": 50, "name": "Mill", "rewards": [{"reward": "red_rubies", "amount": 5},
                {"reward": "reset_currency", "amount": 9}]}]})");
        Begin({.heroes = {{.id = 1001}}});
    }

    // The visible texts below a node, in the order of drawing.
    static std::string Texts(engine::Drawable& in)
    {
        // A node's own text comes before those of its children, depth first. Only the children are
        // asked whether they are visible, so the node passed in counts even while it is hidden.
        std::string texts = in.Text().empty() ? "" : in.Text() + "|";
        for (engine::Drawable* const child : in.GetAllChildren())
            if (child->Visible())
                texts += Texts(*child);
        return texts;
    }
};

}

TEST_F(AdventureDetails, SayWhatTheRewardsAre)
{
    const auto item = New<ObjectiveRewardItem>();
    const auto told = [&](std::string_view record, bool amountUnknown = false) {
        const auto reward = New<AdventureRewardData>();
        reward->ReadData(*Json::Parse(record));
        item->Init(*reward, &Party(), {.AmountUnknown = amountUnknown});
        return Texts(*item);
    };
    // The range wins over the amount: the 2 is dropped for "x5 - x10", and a range with equal ends
    // shrinks to the single "x7".
    EXPECT_EQ(told(R"({"reward": "chest", "amount": 2, "amount_range": [5, 10]})"), "x5 - x10|");
    EXPECT_EQ(told(R"({"reward": "chest", "amount": 2, "amount_range": [7, 7]})"), "x7|");
    EXPECT_EQ(told(R"({"reward": "event_user_stat", "amount": 3, "required_area": 50})"), "x3|Area 50|");
    const std::string_view ink
        = R"({"reward": "patron_currency", "patron_id": 1, "dynamic": true, "formula": "AREA*2", "counts_towards_cap": true, "cap_remaining": 1})";
    // With 1 left under the cap the item shows that 1, in the singular and with the note. If the
    // amount is unknown, the same record gives the plural and no note.
    EXPECT_EQ(told(ink), "x1 Inkwell (At weekly cap)|");
    EXPECT_EQ(told(ink, true), "x??? Inkwells|");
    EXPECT_EQ(told(R"({"reward": "claim_ostvar", "ostvar_id": 1001})"), "Marta|");
}

TEST_F(AdventureDetails, TellWhatTheAdventureWantsAndGives)
{
    // The progress is read into a copy, to keep it out of the shared campaign definition.
    const Ref<CampaignDef> campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(50)->Copy();
    campaign->ReadUserData(*Json::Parse(R"({"available_adventure_ids": [51, 52, 53, 54, 55]})"));
    const auto panel = New<CampaignObjectiveDetailsPanel>();
    const auto told = [&](std::size_t adventure, bool fromTopBar = false) {
        panel->Init(Party(), *campaign->Adventures().at(adventure), fromTopBar, 480, 640);
        return Texts(*panel);
    };
    const auto why = [&](std::size_t adventure) {
        return CampaignObjectiveDetailsPanel::GetReplacementText(Party(), *campaign->Adventures().at(adventure));
    };
    // Begin has left the party on an adventure, which blocks the others until EndAdventure. An
    // empty text means that nothing stands in the way.
    EXPECT_EQ(why(0), "Please complete your current adventure to do this one!");
    Party().ObjectiveHandler().EndAdventure();
    EXPECT_EQ(why(0), "");
    EXPECT_EQ(told(0), // the chest isn't to be shown
        "Bell|Ring it.|REQUIREMENTS|No Requirements|OBJECTIVES|RESTRICTIONS|No restrictions|REWARDS|FORMATION|"
        "Start Objective|Start Objective|x5|x???|");
    EXPECT_TRUE(told(1).ends_with("|x5|x6|x7|")); // no room for the favor
    EXPECT_TRUE(told(4).ends_with("|x5|+9|")); // the favor once
    EXPECT_TRUE(told(2).starts_with("Stroll|Free Play|"));
    // The account can't pay the 30 tokens. The button checked next belongs to this adventure, as
    // it was the last one shown.
    EXPECT_TRUE(told(3).find("|x30|You need more") != std::string::npos);
    EXPECT_FALSE(panel->StartButton().Enabled());
    EXPECT_EQ(told(0, true), "Bell|Ring it.|OBJECTIVES|RESTRICTIONS|No restrictions|REWARDS|FORMATION|x5|x???|");
    panel->SetupButton("See", "Zhavarr14", {});
    EXPECT_TRUE(panel->StartButton().Enabled());
    EXPECT_EQ(panel->StartButton().GetText()->Text(), "View Campaign Map");
    // 51 and 53 are both completed, but 53 is repeatable and so gets no refusal.
    campaign->ReadUserData(*Json::Parse(R"({"locked_adventure_ids": [52], "completed_adventure_ids": [51, 53]})"));
    EXPECT_EQ(why(0), "You have already completed this adventure");
    EXPECT_EQ(why(1), "Adventure Locked");
    EXPECT_EQ(why(2), "");
}
