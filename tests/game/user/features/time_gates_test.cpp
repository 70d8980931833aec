/*
 * Checks when a party has to leave a time gate, that a late answer can't remove a gate opened
 * meanwhile, and that favors read before their definitions are found later. The first and last
 * tests pass JSON straight to a handler of their own. The second uses the account's handler, since
 * there the order of two server calls matters.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

Json Read(std::string_view text)
{
    return Json::Parse(text).value();
}

TEST_F(BattleWorld, LeavesATimeGateWhenItCloses)
{
    Define(R"({"campaign_defines": [{"id": 17}],
        "adventure_defines": [{"id": 9001, "campaign_id": 17}]})");
    Begin({.heroes = {{.id = 1001}}});
    // The adventure counts as a time gate through this property of its campaign, so it has to be
    // set before the handler is asked about the party.
    OstvarsGameDataSet::Instance().GetCampaignDefByID(17)->Properties.Set("is_time_gate"_sym, true);
    const auto handler = New<UserTimeGateHandler>(UserData::Instance());
    QuellaneGameInstance* const party = &Party();
    const std::string_view open = R"({"time_gates": {"time_gate_key_pieces": 3, "time_gate_available": {
            "time_to_free_gate": 100, "available_valdruns": [{"valdrun_id": 1002, "cost": 6, "sort_stats": {"ilvl": 8}}]},
        "time_gate_open": {"valdrun_id": 1001, "time_to_close": 60, "current_objective": 2,
            "rewards": [[{"reward": "red_rubies", "amount": 5}], []], "variant_adventure_details": {"name": "V", "n": 1}},
        "recent_valdruns": {"1003": 2}}})";
    handler->ReadData(Read(open));
    EXPECT_TRUE(handler->OnTimeGateAdventure(*party) && !handler->ForceResetRequired(party));
    EXPECT_EQ(handler->GatePieces, 3);
    ASSERT_EQ(handler->AvailableGates().size(), 1u);
    EXPECT_EQ(handler->AvailableGates()[0]->ItemLevel, 8);
    EXPECT_EQ(handler->ActiveTimeGate()->ValdrunName(), "Marta");
    EXPECT_EQ(handler->ActiveTimeGate()->Rewards[0].size(), 1u);
    // The details keep a number as text, so 1 is read as "1".
    EXPECT_EQ(handler->VariantDetails.Get("n"_sym), "1");
    EXPECT_EQ(handler->RecentValdruns.Get(1003), 2);
    EXPECT_EQ(handler->GetCurrentObjectiveByInstanceId(1), 2);

    handler->TimeToClose.Init(0);
    // Time that has run out is enough to force the reset, even while the gate is still there as
    // the active one.
    EXPECT_TRUE(handler->ForceResetRequired(party));
    handler->ReadData(Read(R"({"time_gates": {}})"));
    EXPECT_TRUE(!handler->ActiveTimeGate() && handler->ForceResetRequired(party));
    // Without a party there is nothing to reset, even though the gate is gone.
    EXPECT_FALSE(handler->ForceResetRequired(nullptr));

    handler->ReadData(Read(
        R"({"time_gates": {"time_gate_open": {"current_objective": 2, "current_objective_by_instance": {"1": 3}}}})"));
    // An entry for the instance goes before the general objective, 3 before 2. Once there are such
    // entries, an instance without one gets 0 and not the general 2.
    EXPECT_EQ(handler->GetCurrentObjectiveByInstanceId(1), 3);
    EXPECT_EQ(handler->GetCurrentObjectiveByInstanceId(2), 0);
}

TEST_F(BattleWorld, KeepsATimeGateThatOlderDetailsDontKnow)
{
    Begin({.heroes = {{.id = 1001}}});
    std::string details = "lost"; // at first
    const tests::ServerAnswers server{[&](std::string_view call) {
        return call == "gettimegatedetails"
            ? details
            : R"({"success": true, "okay": true, "time_gates": {"time_gate_open": {"valdrun_id": 1001}}})";
    }};
    UserTimeGateHandler& gates = UserData::Instance().TimeGateHandler();
    gates.ReloadDetails({});
    // The first request got an unreadable answer and is made again during Await. By then it
    // reports no gate, although OpenTimeGate has brought one.
    details = R"({"success": true, "time_gates": {}})";
    gates.OpenTimeGate(1001, {});
    server.Await();
    EXPECT_TRUE(gates.ActiveTimeGate());
}

TEST(UserResetCurrencyHandler, FindsFavorsWhoseDefinitionsCameLater)
{
    const auto handler = New<UserResetCurrencyHandler>(UserData::Instance());
    OstvarsGameDataSet::Instance().ReadData(Read(R"({"reset_currency_defines": [{"id": 3}]})"), true);
    handler->ReadData(Read(R"({"reset_currencies": [{"currency_id": 3, "current_amount": 5},
        {"currency_id": 4, "current_amount": 7}]})"));
    EXPECT_EQ(handler->ResetCurrencyDefs().size(), 1u);
    // Favor 4 has no definition yet, so it can't be found, but its amount of 7 must not be thrown
    // away.
    EXPECT_EQ(handler->GetResetCurrencyByID(4), nullptr);
    OstvarsGameDataSet::Instance().ReadData(Read(R"({"reset_currency_defines": [{"id": 3}, {"id": 4}]})"), true);
    EXPECT_EQ(handler->GetResetCurrencyByID(3)->CurrentAmount, 5);
    EXPECT_EQ(handler->GetResetCurrencyByID(4)->CurrentAmount, 7);
    // The lookup above turned the stored amount into an object. A further lookup has to return
    // that object with 7 - 2 = 5, and not build it again from the 7.
    handler->GetResetCurrencyByID(4)->CurrentAmount -= 2;
    EXPECT_EQ(handler->GetResetCurrencyByID(4)->CurrentAmount, 5) << "what was spent isn't read anew";
}

}
