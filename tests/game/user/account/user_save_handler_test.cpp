/*
 * Drives UserSaveHandler against a scripted server and checks when it sends a save, whom it
 * answers and what the player sees. A test asks for saves, Answer lets the world run until the
 * replies are in, and the Done callbacks write their outcome into told while sent counts the
 * requests. Around this the tests set fails, the dirty marks or the clock, which decide whether a
 * save succeeds and whether one starts by itself.
 */
#include "game/user/account/user_save_handler.h"

#include "base/log.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/request_dialogs.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"

namespace game
{

namespace
{

// An account whose parties don't run.
struct Saving : BattleWorld {
    Saving()
    {
        LoadDefinitions();
        user.ReadUserData(Account({.heroes = {{.id = 1001}}}));
        user.InitActive();
    }
    void Answer()
    {
        server.Await([this] { Run(0.1); });
    }
    // The outcome is added to told as the name with + or -, so "a- b+ " gives the order of the
    // callbacks as well as their results. The name is kept as a bare pointer and has to outlive
    // the save, as a literal does.
    SaveOptions Named(const char* name)
    {
        SaveOptions options;
        options.Done = Bind(&user, [this, name](bool success) { told += std::string(name) + (success ? "+ " : "- "); });
        return options;
    }

    int sent = 0;
    bool fails = false;
    std::string refusal = R"({"success":false,"failure_reason":"no"})";
    // Just saveuserdetails is counted and can be refused; other calls succeed. The lambda looks at
    // fails and refusal whenever it runs, so a test may switch them between two saves. It uses
    // members declared above it, which are therefore ready before the server is.
    tests::ServerAnswers server{[this](std::string_view call) {
        const bool isSave = call == "saveuserdetails";
        sent += isSave;
        return isSave && fails ? refusal : R"({"success":true,"actions":[]})";
    }};
    std::string told;
    // Has to stand before saves, which is initialised from it.
    UserData& user = UserData::Instance();
    UserSaveHandler& saves = user.SaveHandler();
};

}

TEST_F(Saving, JoinsWhatIsAskedForMeanwhile)
{
    saves.SaveUserData(Named("a"));
    saves.SaveInstance(2, Json::Dictionary(), Named("b"));
    saves.SaveUserData(Named("c"));
    EXPECT_EQ(told, "");
    Answer();
    EXPECT_EQ(told, "a+ b+ c+ ");
    // While a is under way, b and c wait and then share the second request.
    EXPECT_EQ(sent, 2);
}

// The game may end before the next save: levels without places and payment would remain.
TEST_F(Saving, TakesChangedPartiesAlong)
{
    // Drops the fixture's account before Begin sets up one with a party.
    user.Reset();
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    QuellaneGameInstance& party = Party();
    const std::vector<FormationSlot*>& slots = party.Controller()->GetFormation().Slots();
    party.IsDirty = false;
    // Zero serves as a marker: any other value after Answer means that the party was saved too.
    party.LastSaveSeconds = 0;
    saves.SaveUserData();
    Answer();
    EXPECT_EQ(party.LastSaveSeconds, 0) << "nothing to tell";
    // Two unrelated kinds of change, a move in the formation and new gold, each have to mark the
    // party by themselves.
    const Callback<void()> changes[] = {Bind(&party, [&] { slots[4]->SwapIn(*slots[0]); }),
        Bind(&party, [&] { party.GetActiveCampaignData().AddGold(5, true); })};
    for (const Callback<void()>& change : changes) {
        party.LastSaveSeconds = 0;
        change();
        EXPECT_TRUE(party.IsDirty);
        saves.SaveUserData();
        Answer();
        EXPECT_NE(party.LastSaveSeconds, 0);
        EXPECT_FALSE(party.IsDirty);
    }
}

TEST_F(Saving, KeepsTheMarksOfWhatDidNotArrive)
{
    user.IsDirty = true;
    fails = true;
    saves.SaveUserData(Named("a"));
    // The mark goes when the save is sent, not when it is answered, so a refusal has to set it
    // again or the changes would not be saved later.
    EXPECT_FALSE(user.IsDirty);
    Answer();
    EXPECT_EQ(told, "a- ");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    EXPECT_TRUE(user.IsDirty);
    fails = false;
    saves.SaveUserData(Named("b"));
    Answer();
    EXPECT_EQ(told, "a- b+ ");
    EXPECT_FALSE(user.IsDirty);
}

TEST_F(Saving, TellsThePlayerOfAFailureIfAskedAndOfTheSecondInARow)
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // Saves once, tells whether a message box came up and hides it. The two seconds afterwards
    // keep a closing box from being taken for a new one in the next call.
    const auto shown = [&](bool asked) {
        saves.SaveUserData({.ShowErrorBox = asked});
        Answer();
        const bool isShown = dialogs.IsOpen("PrettyMessageBox"_sym);
        if (isShown)
            dialogs.GetTopDialog()->Hide();
        Run(2);
        return isShown;
    };
    fails = true;
    // The first refusal is silent, the second in a row opens the box, and the third stays silent
    // even though it asks for one. A success starts the row anew, so the last refusal is shown at
    // once.
    EXPECT_FALSE(shown(false));
    EXPECT_TRUE(shown(false));
    EXPECT_FALSE(shown(true)) << "the player knows";
    fails = false;
    EXPECT_FALSE(shown(true));
    fails = true;
    EXPECT_TRUE(shown(true));
    // Four of the five saves were refused, with one warning each.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 4u);
}

// The line may be dead: who quits the game would see nothing for minutes.
TEST_F(Saving, ShowsThatAnEarlierSaveHoldsUpTheOneThatIsWaitedFor)
{
    engine::RequestBoxes::Install(New<engine::RequestDialogs>());
    const auto isShown = [] { return engine::DialogManager::Instance().IsOpen("LoadingTextBox"_sym); };
    saves.SaveUserData();
    EXPECT_FALSE(isShown());
    // The first save is still unanswered, so this one has to wait, and its blocker must show
    // during that wait as well.
    saves.SaveUserData({.ShowBlocker = true});
    EXPECT_TRUE(isShown());
    Answer();
    Run(1);
    EXPECT_FALSE(isShown());
    EXPECT_EQ(sent, 2);
}

// Its own box tells so. As soon as the player has closed it, he can try again.
TEST_F(Saving, IsNotTriedAgainAtOnceWhileTheServerIsClosed)
{
    fails = true;
    refusal = R"({"success":false,"error_code":5,"failure_reason":"Back soon"})";
    SaveOptions reset = Named("reset");
    // Even with a retry message this refusal ends the save after one request: Done gets false and
    // no further box opens.
    reset.RetryMsg = "Check your internet connection.";
    saves.SaveUserData(std::move(reset));
    Answer();
    EXPECT_EQ(told, "reset- ");
    EXPECT_EQ(sent, 1);
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("PrettyMessageBox"_sym));
}

TEST_F(Saving, AnswersWhomItRefuses)
{
    GameSettings::Instance().AllowSave = false;
    saves.SaveUserData(Named("a"));
    // No Answer is needed here: the callback runs before SaveUserData returns.
    EXPECT_EQ(told, "a- ");
    GameSettings::Instance().AllowSave = true;
    saves.SaveUserData(Named("b"));
    saves.SaveUserData(Named("c"));
    // Reset answers both b, which is under way, and c, which still waits behind it.
    user.Reset();
    EXPECT_EQ(told, "a- b- c- ");
}

TEST_F(Saving, HappensByItselfWhenSomethingIsNew)
{
    user.IsDirty = false;
    Run(310);
    EXPECT_EQ(sent, 0);
    user.IsDirty = true;
    Run(61);
    EXPECT_EQ(sent, 1);
}

TEST_F(Saving, PausesForAllTokens)
{
    const auto first = New<base::Object>(), second = New<base::Object>();
    saves.PauseAutoSaves(*first, PauseMode::ResetTime);
    saves.PauseAutoSaves(*second, PauseMode::PauseTime);
    // The second token still holds the pause, so 400 seconds pass without a save although the user
    // data is dirty.
    saves.ResumeAutoSaves(*first);
    user.IsDirty = true;
    Run(400);
    EXPECT_EQ(sent, 0);
    saves.ResumeAutoSaves(*second);
    Run(61);
    EXPECT_EQ(sent, 1);
}

TEST_F(Saving, KeepsALog)
{
    EXPECT_EQ(New<UserSaveHandler>(user)->GetJsonLog(), "[\n]");
    for (int i = 0; i < 250; ++i)
        saves.Log("line");
    const std::string log = saves.GetJsonLog();
    // An empty log has one line break and each entry adds one, so 201 breaks mean that 200 of the
    // 250 lines are left.
    EXPECT_EQ(std::ranges::count(log, '\n'), 201);
    EXPECT_TRUE(Json::Parse(log));
}

}
