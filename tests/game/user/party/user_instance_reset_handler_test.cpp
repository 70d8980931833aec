/*
 * Checks how a run is ended and the next one begun. A reset saves the party, asks the server with
 * softreset and then sets the objective again; the tests let one of these steps fail or be denied
 * and look at what is left of the party. Server answers come from a table, and the calls are
 * recorded in their order. Other tests check the summary of a run, the count of completed
 * adventures, and loot still lying about when the run ends.
 */
#include "game/user/party/user_instance_reset_handler.h"

#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/automation/tikkor_reset_warning_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// The server is a table of answers by call.
class PartyReset : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        Define(R"({"tikkor_core_defines": [{"core_id": 2}]})");
        const Start start{.heroes = {{.id = 1001, .level = 5}}};
        Begin(start);
        // Hands the objective handler the details of the account's first party, the one in play.
        Party().ObjectiveHandler().ReadData(Account(start)["details"_sym]["game_instances"_sym].Items().front());
    }
    // Until no call is under way, or this one is.
    void Answer(std::string_view last = "none")
    {
        // Stops running the game once `last` has been called, so a test can look at the state at
        // that moment. The default "none" matches no call, so the game goes on until all are
        // answered. `calls` isn't cleared here, so an earlier call of that name counts as well.
        server.Await([this, last] {
            if (calls.find(last) == std::string::npos)
                Run(0.1);
        });
    }
    UserInstanceResetHandler& Reset() const { return Party().ResetHandler(); }

    std::map<std::string, std::string> answers;
    std::string calls;
    // A call without an entry in `answers` succeeds, so a test lists just the answers it cares
    // about. Both members above are declared first because this handler uses them.
    tests::ServerAnswers server{[this](std::string_view call) {
        calls += std::string(call) + " ";
        const auto found = answers.find(std::string(call));
        return found == answers.end() ? R"({"success": true})" : found->second;
    }};
};

class WatchedPartyReset : public PartyReset
{
protected:
    // Replaces the SetUp of PartyReset and doesn't call it: hero 1001 has no set level here, and
    // the battle is watched.
    void SetUp() override
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}}, .watched = true});
    }
};

}

TEST_F(PartyReset, TellsWhatTheRunHasBrought)
{
    UserInstanceStatHandler& stats = Party().StatHandler();
    // Twice 163840 is still too little for a second unit of currency, so the summary below has 1.
    stats.GoldGained = 163840 * 2;
    stats.ThisResetBossKills = 3;
    const Ref<ResetInfo> info = Reset().GenerateCurrentResetInfo();
    EXPECT_EQ(info->GoldEarned, 163840 * 2);
    EXPECT_EQ(info->BossesKilled, 3);
    EXPECT_EQ(info->ResetCurrency, 1);
    info->ResetCurrency = 7;
    info->ResetCurrencyPercentBonus = 0.25;
    // A quarter of 7 is 1.75, which is given as 2.
    EXPECT_EQ(info->ResetCurrencyAmountBonus(), 2);
    EXPECT_EQ(Reset().GetIdolsBonusString(0), "");
}

TEST_F(PartyReset, PlaysTheSameAdventureAgain)
{
    answers["softreset"] = R"({"success": true, "new_resets_number": 4, "reset_details": {"objective_completed": true,
        "reset_currency_amount": 12, "rewards": [{"reward": "red_rubies", "amount": 50}]}})";
    // This call alone doesn't put a reset under way; ForceResetCurrent does so at once.
    Reset().StartReset(false);
    EXPECT_FALSE(Reset().Resetting());
    Reset().ForceResetCurrent();
    EXPECT_TRUE(Reset().Resetting());
    // Waits just until the new objective is asked for. By then the old run is cleared away and the
    // next hasn't begun, so the hero has no level and no party, and there is no current adventure.
    Answer("setcurrentobjective");
    // The run must be saved before softreset ends it, or its last progress would be missing on the
    // server.
    EXPECT_TRUE(calls.starts_with("saveuserdetails softreset ") && calls.ends_with("setcurrentobjective ")) << calls;
    EXPECT_EQ(UserData::Instance().StatHandler().Resets, 4);
    EXPECT_EQ(GetHero(1001).Level(), 0);
    EXPECT_EQ(GetHero(1001).ActiveGameInstanceId, 0);
    EXPECT_FALSE(Party().ObjectiveHandler().CurrentAdventure());
    EXPECT_TRUE(Reset().WasLastResetObjectiveComplete());
}

// Whose notice has no button.
TEST_F(PartyReset, GivesUpWhenTheRunCantBeSaved)
{
    MakeDialogLayers(*root);
    // Puts a core into party 1, the party that the warning is shown for.
    UserData::Instance().TikkorHandler().ReadData(
        *Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1}}})"));
    answers["saveuserdetails"] = R"({"success": false, "failure_reason": "no"})";
    const engine::Dialog& notice = GameDialogs::Instance().ShowTikkorResetWarningDialog(1);
    EXPECT_TRUE(notice.Active());
    Reset().ForceResetCurrent();
    Answer();
    Run(5);
    // A failed save ends the attempt. It must close the notice too, since the player has no button
    // to do so.
    EXPECT_FALSE(Reset().Resetting());
    EXPECT_FALSE(notice.Active());
    EXPECT_FALSE(base::Log::TakeWarnings().empty());
}

TEST_F(PartyReset, CountsACompletedAdventureOnceWhenItIsTriedAgain)
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    // Starts a reset that fails at the save, so the run goes on and can be tried again. The count
    // may rise during such an attempt, but just once for a run.
    const auto tryAgain = [this] {
        Reset().ForceResetCurrent();
        Answer();
        Run(5);
        EXPECT_FALSE(Reset().Resetting());
    };
    answers["saveuserdetails"] = R"({"success": false, "failure_reason": "no"})";
    tryAgain();
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 0) << "it isn't complete yet";
    Party().ObjectiveHandler().SetObjectiveCompletedLocal(true);
    tryAgain();
    // The same run fails a second time and mustn't be counted again.
    tryAgain();
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 1);
    // The event tells that a run has ended. It adds nothing to the count itself, but the next
    // attempt belongs to a new run and raises it to 2.
    Party().Events().FireAdventureReset(*Reset().GenerateInfoOfStartingReset()); // as a catch-up does
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 1);
    tryAgain();
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 2) << "another run";

    // What was counted is remembered for each party. The second party raises the count to 3, and
    // going back to the first doesn't make its run count anew.
    UserInstanceData& first = *Party().InstanceUserData();
    const auto second = New<UserInstanceData>(2);
    Party().SetUserInstance(*second, false, false, false);
    tryAgain();
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 3) << "the player has changed parties";
    Party().SetUserInstance(first, false, false, false);
    tryAgain();
    EXPECT_EQ(stats.UniqueAdventuresCompleted, 3) << "the first party's was counted";
    EXPECT_FALSE(base::Log::TakeWarnings().empty());
}

TEST_F(PartyReset, LetsOthersSaveWhenItFails)
{
    answers["softreset"] = R"({"success": false, "failure_reason": "no"})";
    Reset().ForceResetCurrent();
    Answer();
    EXPECT_EQ(GetHero(1001).Level(), 5) << "nothing has changed";
    // Unlike a failed save, a failed softreset leaves the reset marked as under way.
    EXPECT_TRUE(Reset().Resetting()) << "until the party is loaded anew";
    bool saved = false;
    SaveOptions later;
    later.Done = Bind(&UserData::Instance(), [&saved](bool success) { saved = success; });
    // A save of another party, asked for after the failure, has to go through. Were saves still
    // held back by the reset, Done wouldn't report success and `saved` would stay false.
    UserData::Instance().SaveHandler().SaveInstance(2, Json::Dictionary(), std::move(later));
    Answer();
    EXPECT_TRUE(saved);
    EXPECT_EQ(base::Log::TakeWarnings().front(), "server call softreset failed: no"); // then those of the message box
}

TEST_F(PartyReset, FailsWhenTheServerDeniesIt)
{
    MakeDialogLayers(*root);
    // The call itself succeeds, but `okay` is false. The reset must heed that field, show the
    // message and go no further to setcurrentobjective.
    answers["softreset"] = R"({"success": true, "okay": false, "fail_message": "Not now"})";
    Reset().ForceResetCurrent();
    Answer();
    EXPECT_EQ(GetHero(1001).Level(), 5) << "nothing has changed";
    EXPECT_EQ(calls.find("setcurrentobjective"), std::string::npos) << calls;
    EXPECT_TRUE(Shows(*root, "Not now"));
}

TEST_F(WatchedPartyReset, CountsWhatIsInABossesSack)
{
    const std::int32_t gems = UserData::Instance().RedRubies();
    const ChestLootList loot{
        New<ChestLootDetails>(*Json::Parse(R"({"add_soft_currency": 5})"), false, LootSourceType::Boss)};
    GooberManager& drops = Party().Controller()->GetGooberManager();
    // The sack lies on the ground with 5 gems that don't count until it is collected.
    drops.AddLootSackGoober(0, {1500, 500}, loot, {}, true);
    EXPECT_EQ(Party().StatHandler().ThisResetGemsEarned, 0);
    Reset().ForceResetCurrent();
    // No answer is awaited: the sack is collected as soon as the reset starts, so its gems still
    // belong to the run that is ending and reach the account as well.
    EXPECT_EQ(Party().StatHandler().ThisResetGemsEarned, 5);
    EXPECT_EQ(UserData::Instance().RedRubies(), gems + 5);
    EXPECT_EQ(drops.ActiveGooberCount(), 0);
}
