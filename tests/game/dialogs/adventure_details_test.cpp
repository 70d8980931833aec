#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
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
        Define(R"({"patron_defines": [{"id": 1, "name": "Blot", "currency_name": "Inkwells"}],
            "campaign_defines": [{"id": 50, "name": "Lamps"}]})");
        Begin({.heroes = {{.id = 1001}}});
    }

    // The visible texts below a node, in the order of drawing.
    static std::string Texts(engine::Drawable& in)
    {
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
    EXPECT_EQ(told(R"({"reward": "chest", "amount": 2, "amount_range": [5, 10]})"), "x5 - x10|");
    EXPECT_EQ(told(R"({"reward": "chest", "amount": 2, "amount_range": [7, 7]})"), "x7|");
    EXPECT_EQ(told(R"({"reward": "event_user_stat", "amount": 3, "required_area": 50})"), "x3|Area 50|");
    const std::string_view ink
        = R"({"reward": "patron_currency", "patron_id": 1, "dynamic": true, "formula": "AREA*2", "counts_towards_cap": true, "cap_remaining": 1})";
    EXPECT_EQ(told(ink), "x1 Inkwells (At weekly cap)|");
    EXPECT_EQ(told(ink, true), "x??? Inkwells|");
    EXPECT_EQ(told(R"({"reward": "claim_ostvar", "ostvar_id": 1001})"), "Marta|");
}
