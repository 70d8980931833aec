/*
 * Checks when favors force a party to convert them, and that the amounts stay right when the
 * server refuses a conversion or answers late. A conversion changes both amounts at once and is
 * corrected by the answer, so the tests look at them before and after Await. For late answers they
 * set the text to "lost" for the first attempt and then change it, so that the repeated request
 * gets another answer than the calls made in between.
 */
#include "game/user/features/user_reset_currency_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

// The store, where favors are converted, opens later.
TEST_F(BattleParty, BeginsWithTheFavorOfAnEndedSeason)
{
    Define(R"({"reset_currency_defines": [{"id": 3}]})");
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    UserResetCurrencyHandler& favors = UserData::Instance().ResetCurrencyHandler();
    favors.ReadData(
        *Json::Parse(R"({"reset_currencies": [{"currency_id": 3, "current_amount": 5, "hard_force_convert": true}]})"));
    // No store or dialog has been set up at this point, so activating the party has to cope
    // without them.
    EXPECT_NO_THROW(favors.InstanceActivated(Party()));
}

// The store couldn't be left: the server converts no favor that a party still earns.
TEST_F(BattleParty, IsNotHeldInTheStoreForAFavorThatAnotherPartyEarns)
{
    Define(R"({"reset_currency_defines": [{"id": 3}], "campaign_defines": [{"id": 8, "reset_currency_id": 3}],
        "adventure_defines": [{"id": 80, "campaign_id": 8}]})");
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    UserData& user = UserData::Instance();
    user.ResetCurrencyHandler().ReadData(
        *Json::Parse(R"({"reset_currencies": [{"currency_id": 3, "current_amount": 5, "convert_multiplier": 0.1}]})"));
    user.SetInstanceData(*Json::Parse(R"({"game_instance_id": 2, "current_adventure_id": 80})"));
    // Adventure 80 belongs to campaign 8, which earns favor 3, so party 2 protects the favor
    // although another party is asked about.
    EXPECT_FALSE(user.ResetCurrencyHandler().CheckForForceResets(Party()));
    user.SetInstanceData(*Json::Parse(R"({"game_instance_id": 2, "current_adventure_id": -1})"));
    // With -1 party 2 is in no adventure, and nobody earns the favor any more.
    EXPECT_TRUE(user.ResetCurrencyHandler().CheckForForceResets(Party()));
}

TEST_F(BattleParty, GivesAFavorBackThatTheServerDoesNotConvert)
{
    Define(R"({"reset_currency_defines": [{"id": 1}, {"id": 3}]})");
    Begin({.heroes = {{.id = 1001}}});
    const tests::ServerAnswers server([](std::string_view) { return R"({"success": true, "okay": false})"; });
    UserResetCurrencyHandler& favors = UserData::Instance().ResetCurrencyHandler();
    favors.ReadData(*Json::Parse(R"({"reset_currencies": [{"currency_id": 1, "current_amount": 2},
        {"currency_id": 3, "current_amount": 50, "convert_data": [{"currency_id": 1, "amount": 5}]}]})"));
    const ResetCurrencyDef &from = *favors.GetResetCurrencyByID(3), &to = *favors.GetResetCurrencyByID(1);
    double shown = 0; // by a page that is open
    // The callback notes the amount at the moment it is called. It must come after the favor is
    // given back, or an open page would go on showing 0.
    favors.ConvertResetCurrency(3, 1, Bind(&favors, [&] { shown = from.CurrentAmount; }));
    // The whole 50 are spent at once, and the 5 from convert_data are added to the 2.
    EXPECT_TRUE(from.CurrentAmount == 0 && to.CurrentAmount == 7);
    server.Await([this] { Run(0.1); });
    // The totals for spent and earned are taken back too, as if nothing had been tried.
    EXPECT_TRUE(from.CurrentAmount == 50 && from.AmountSpent == 0 && to.CurrentAmount == 2 && to.AmountEarned == 0);
    EXPECT_EQ(shown, 50);
    base::Log::TakeWarnings({"could not be converted"});
}

// The first one's answer comes late. The server has booked it at once, or only when it was asked again.
TEST_F(BattleParty, ConvertsTwoFavorsAtATime)
{
    Define(R"({"reset_currency_defines": [{"id": 1}, {"id": 3}, {"id": 4}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserResetCurrencyHandler& favors = UserData::Instance().ResetCurrencyHandler();
    constexpr auto amounts = [](int first, int third, int fourth) {
        // Ends the entry that precedes it, so each amount before it only needs its opening part.
        constexpr std::string_view target = R"("convert_data": [{"currency_id": 1, "amount": 5}]}, )";
        return base::Concat(R"({"success": true, "okay": true, "reset_currencies": [
            {"currency_id": 3, "current_amount": )",
            third, ", ", target, R"({"currency_id": 4, "current_amount": )", fourth, ", ", target,
            R"({"currency_id": 1, "current_amount": )", first, "}]}");
    };
    std::string answer;
    const tests::ServerAnswers server([&answer](std::string_view) { return answer; });
    // Each conversion brings 5 of favor 1: 2 + 5 + 5 = 12.
    const std::string both = amounts(12, 0, 0);
    // In the first pair the later answer is the older state, with favor 4 still at 50. In the
    // second pair it's the newer one. Simply taking the last answer, or ignoring it, would fail in
    // one of the two.
    for (const auto& [second, first] : {std::pair(both, amounts(7, 0, 50)), std::pair(amounts(7, 50, 0), both)}) {
        // Both rounds use the same handler, so the amounts have to be set back first.
        favors.ReadData(*Json::Parse(amounts(2, 50, 50)));
        answer = "lost"; // at first
        favors.ConvertResetCurrency(3, 1);
        answer = second;
        favors.ConvertResetCurrency(4, 1);
        answer = first;
        server.Await([this] { Run(0.1); });
        for (const auto& [id, amount] : {std::pair(1, 12), std::pair(3, 0), std::pair(4, 0)})
            EXPECT_EQ(favors.GetResetCurrencyByID(id)->CurrentAmount, amount) << id;
    }
}

// A gamepad's menu asks for the map, and nobody waits for it.
TEST_F(BattleParty, KeepsAConvertedFavorThoughAnOldMapComesLate)
{
    Define(R"({"reset_currency_defines": [{"id": 1}, {"id": 3}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserResetCurrencyHandler& favors = UserData::Instance().ResetCurrencyHandler();
    constexpr auto amounts = [](int first, int third) {
        return base::Concat(
            R"({"success": true, "okay": true, "reset_currencies": [{"currency_id": 1, "current_amount": )", first,
            R"(}, {"currency_id": 3, "current_amount": )", third,
            R"(, "convert_data": [{"currency_id": 1, "amount": 5}]}]})");
    };
    std::string answer = "lost"; // at first
    const tests::ServerAnswers server([&answer](std::string_view) { return answer; });
    favors.ReadData(*Json::Parse(amounts(2, 50)));
    Party().ObjectiveHandler().GetCampaignDetails({});
    answer = amounts(7, 0);
    favors.ConvertResetCurrency(3, 1);
    // The repeated map request gets the amounts from before the conversion. Taking them over would
    // bring back the 50 that are already spent.
    answer = amounts(2, 50);
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(favors.GetResetCurrencyByID(1)->CurrentAmount, 7);
    EXPECT_EQ(favors.GetResetCurrencyByID(3)->CurrentAmount, 0);
}
