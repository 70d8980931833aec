/*
 * Checks what a player is shown when play starts: the newsletter offer, the notice of unseen
 * changes and a shop promotion. Each test sets the player's statistics or account data, triggers
 * the login or loading step, and then looks at the open dialogs, the stored state and the names of
 * the server calls. Steps are often triggered twice, because a prompt should appear under the
 * right conditions and not again. Answers arrive only as time runs, so the tests play frames or
 * await the server before checking results.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/gui_manager.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/input/gui.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/server_answers.h"

namespace game
{

// Notices and dialogs at the start of play, before the player has done anything.
struct LoginPrompts : DialogScreen {
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"ContainerBox2", "AchievementIcon_Container", "UI_TextField"});
    }
    bool IsOpen(Symbol dialog) { return engine::DialogManager::Instance().IsOpen(dialog); }

    // Searches depth first and returns the first text field, or null if there is none. Once one is
    // found the remaining children are passed over.
    static engine::TextField* FindField(engine::Drawable& in)
    {
        auto* found = dynamic_cast<engine::TextField*>(&in);
        for (engine::Drawable* const child : in.GetAllChildren())
            if (!found)
                found = FindField(*child);
        return found;
    }

    // The server's callback reads both strings, so they are declared before it and destroyed after
    // it. A test can change answer between calls.
    std::string calls;
    std::string answer = R"({"success":true,"okay":true})";
    tests::ServerAnswers server{[this](std::string_view call) {
        calls += base::Concat(call, " ");
        return answer;
    }};
    UserData& user = UserData::Instance();
    UserStatHandler& stats = user.StatHandler();
};

TEST_F(LoginPrompts, OfferTheNewsletterAfterTwoDaysOfPlay)
{
    stats.HighestAreaCompletedOverAllCampaigns = 10;
    // Two days are 2 × 86400 = 172800 seconds, and the offer needs more than that: at exactly
    // 172800 nothing opens, one second later it does.
    stats.SecondsPlayed = 172800;
    user.SendLoginNotifications();
    EXPECT_FALSE(IsOpen("NewsletterDialog"_sym));
    stats.SecondsPlayed = 172801;
    user.SendLoginNotifications();
    EXPECT_TRUE(IsOpen("NewsletterDialog"_sym));
    Play(3);
    EXPECT_EQ(calls, "newsletterdialogshown ");
    // The dialog asks for graphics the test does not make; the expected warnings are taken out of
    // the log here.
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    engine::Dialog& dialog = *engine::DialogManager::Instance().GetTopDialog();
    // Nothing has been typed, so the message quotes an empty address.
    Click(dialog, "Submit");
    EXPECT_TRUE(FindText(dialog, "\"\" does not appear to be a valid email address"));
    engine::TextField* const field = FindField(dialog);
    ASSERT_TRUE(field);
    // Focus is settled in the GUI event, so one has to run before the field can be asked.
    platform::Gui::Run([] { engine::GUIManager::Instance().GUIEvent(); });
    EXPECT_TRUE(field->InFocus()); // else the letters would be hotkeys
    // An address without a dot in its domain is refused, and the Enter key goes through the same
    // check as the Submit button.
    field->SetText("wren@oak");
    field->OnEnterPressed();
    EXPECT_TRUE(FindText(dialog, "\"wren@oak\" does not appear to be a valid email address"));
    Click(dialog, "Close");
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(LoginPrompts, KeepTheNewsletterAsItIsWhenACallFails)
{
    MakeGraphics({"AchievementIcon_Container"});
    const auto wait = [this] { server.Await([] { Play(0.1f); }); };
    // The failing call comes first, while the player is not signed up, so that a wrongly stored
    // address would show. The second call leaves the player signed up, which the unsubscribing
    // below needs.
    for (const auto& [works, signedUp] : {std::pair(false, false), {true, true}}) {
        // Both answers say success; it is okay that decides whether the request was carried out.
        answer = works ? R"({"success":true,"okay":true})" : R"({"success":true,"okay":false})";
        user.SubmitNewsletterEmail("wren@oak.test", {});
        wait();
        EXPECT_EQ(user.SignedUpForNewsLetter(), signedUp);
        EXPECT_EQ(user.NewsletterEmail(), signedUp ? "wren@oak.test" : "");
    }
    answer = R"({"success":true,"okay":false})";
    dialogs.ShowNewsletterDialog();
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    engine::Dialog& dialog = *engine::DialogManager::Instance().GetTopDialog();
    // Both clicks come before the wait for answers. The refusal must show its message in the
    // dialog and leave the player subscribed.
    Click(dialog, "Unsubscribe");
    Click(dialog, "Unsubscribe");
    wait();
    EXPECT_TRUE(FindText(dialog, "Something went wrong please try again later."));
    EXPECT_TRUE(user.SignedUpForNewsLetter());
}

// A new player has seen it all; others hear of what came since.
struct ChangeLog : BattleWorld, base::Object {
    void Unseen() { told += "x"; }
    std::string told;
};

TEST_F(ChangeLog, IsToldOnceThereIsSomethingNew)
{
    // The entries are out of time order on purpose: the newest, 300, stands in the middle, so
    // taking the last one would be wrong.
    Define(R"({"changelog_defines": [{"id": 1, "timestamp": 100}, {"id": 3, "timestamp": 300},
        {"id": 2, "timestamp": 200}], "news_defines": [{"id": 1, "timestamp": 50}, {"id": 2, "timestamp": 70}]})");
    LoadDefinitions();
    // Declared before the server, whose callback writes to it, so that it is destroyed later.
    std::string calls;
    const tests::ServerAnswers server([&](std::string_view call) {
        calls += call;
        return R"({"success":true})";
    });
    UserData& user = UserData::Instance();
    UserStatHandler& stats = user.StatHandler();
    user.UnseenChangeLog = Bind<&ChangeLog::Unseen>(this);
    user.SendLoginNotifications();
    EXPECT_EQ(told, "x");
    // The mark stands at the oldest entry, so those of 200 and 300 still count as unseen and the
    // notice is given.
    EXPECT_EQ(stats.LastChangelogSeenTimestamp, 100);
    // With the mark at the newest entry there is nothing left to tell.
    stats.LastChangelogSeenTimestamp = 300;
    user.SendLoginNotifications();
    EXPECT_EQ(told, "x");

    user.IsNewGame = true;
    user.SendLoginNotifications();
    // For a new game the news mark jumps to the newest item, 70, without a notice.
    EXPECT_EQ(stats.LastNewsSeenTimestamp, 70);
    EXPECT_EQ(calls, "setlastchangelogseen");
    EXPECT_EQ(stats.LastChangelogSeenTimestamp, 300) << "it never goes back";
    // Lets the outstanding answer arrive while the server object still exists.
    server.Await([this] { Run(0.1); });
}

// Adds nothing to BattleParty; it gives the test a suite name of its own.
struct ReloadedParty : BattleParty {
};

// The account is read anew after each adventure, without what the player has seen.
TEST_F(ReloadedParty, PutsAPromotionBeforeThePlayerOnce)
{
    Logs = false;
    Begin({.watched = true});
    MakeDialogLayers(*root);
    std::string calls;
    const tests::ServerAnswers server([&](std::string_view call) {
        calls += base::Concat(call, " ");
        return R"({"success":true})";
    });
    UserData& user = UserData::Instance();
    user.StatHandler().Resets = 2;
    user.ShopSpotlightData = *Json::Parse(R"({"promo_id": 1})");
    // The second check stands for a later load in the same session: the promotion must not be
    // requested or reported again, so each call appears once.
    Party().Controller()->CheckForOnLoadDialogs();
    Party().Controller()->CheckForOnLoadDialogs();
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(calls, "getshop reportaction "); // nothing in it is for sale
}

}
