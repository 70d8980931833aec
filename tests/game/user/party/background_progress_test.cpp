/*
 * Plays party 2 in the background and checks which of its progress reaches the server and what the
 * account keeps or gets back. A window or a catch-up ends on the party's record, time passes until
 * its save is due, and an emulated server accepts or refuses it. Potions, levels and stats that
 * the party used are only set aside until then: an accepted save books them, a lost one gives them
 * back. The fixture's flags steer the server and its log of calls shows what was sent. Settings
 * and user data are shared instances, so loops over both outcomes depend on what the round before
 * has left.
 */
#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/update_function.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"

namespace game
{

// Party 2 is played in the background.
struct BackgroundProgress : BattleWorld {
    BackgroundProgress()
    {
        Define(R"({"buff_defines": [{"id": 3, "name": "Small", "duration": 60}],
            "reset_currency_defines": [{"id": 1}], "challenge_set_defines": [{"id": 7}]})");
        Begin({.heroes = {{.id = 1001}}});
        // The tests run without this setting, except for WaitsAfterACatchUpThatIsNotKept, which
        // turns it on for itself.
        GameSettings::Instance().UseMovedBGProgress = false;
        // This is the record of party 2, while Party() is the instance in the foreground. The
        // tests hand Party() to the record as the instance that plays it.
        record = UserData::Instance().SetInstanceData(
            *Json::Parse(R"({"game_instance_id": 2, "current_area": 3, "gold": "5"})"));
    }

    // Ends a window of 600 seconds at once, without letting time pass. The save is therefore still
    // waiting when this returns, and the tests pass 601 seconds to get beyond the window.
    void Play(StopReason reason = StopReason::RanFullTime)
    {
        record->SetBGProgress(Party());
        record->BackgroundProgressDone(Party(), reason, 600);
    }
    // Lets time pass, then updates the record once, which is where a save that has fallen due is
    // started. A save can't start halfway through the seconds, so a test that needs two attempts
    // has to call this twice.
    void Pass(double seconds)
    {
        Run(seconds, 1);
        record->Update();
        // Without this the save would still be under way on return.
        // IsBookedThoughItIsStoppedDuringTheSave leaves it out to catch that moment.
        server.Await([this] { Run(0.001, 0.001); });
    }

    UserInstanceData* record = nullptr;
    std::string calls, answer = R"({"success":true})";
    bool fails = false;
    // Declared last, so it is destroyed before the strings and the flag that its callback uses.
    tests::ServerAnswers server{[this](std::string_view call) {
        // Only saves and resets are logged. Other calls get the same answer but leave no trace, so
        // the tests can compare the whole string.
        calls += call == "saveuserdetails" ? "save " : call == "softreset" ? "reset " : "";
        return fails ? R"({"success":false,"failure_reason":"no"})" : answer;
    }};
};

// The save waits for the length of the window: after 300 of its 600 seconds nothing is sent, after
// 601 it is.
TEST_F(BackgroundProgress, IsSavedWhenItsWindowHasPassed)
{
    EXPECT_TRUE(record->ReadyForBGProgress());
    Play();
    EXPECT_FALSE(record->Running());
    EXPECT_FALSE(record->IsGone()) << "its card stays";
    EXPECT_EQ(record->Saving, SaveMode::WaitingForSave);
    Pass(300);
    EXPECT_EQ(calls, "");
    Pass(301);
    EXPECT_EQ(calls, "save ");
    EXPECT_EQ(record->Saving, SaveMode::None);
    Pass(1);
    Pass(1);
    EXPECT_TRUE(record->ReadyForBGProgress()) << "the next window is open";

    // The cancelled window leaves calls as it was, even after the 601 seconds that were enough for
    // a finished one.
    Play(StopReason::Cancel); // nothing to save
    Pass(601);
    EXPECT_EQ(calls, "save ");
    EXPECT_EQ(record->Saving, SaveMode::None);
}

// The argument of StopAndRedoProgress decides whether the party may start at once. With false it
// stays blocked, even after an update, until SetBGWindowReady; with true it is ready immediately.
TEST_F(BackgroundProgress, WaitsUntilItMayStartAgain)
{
    record->StopAndRedoProgress(false);
    Pass(1);
    EXPECT_FALSE(record->ReadyForBGProgress());
    record->SetBGWindowReady();
    EXPECT_TRUE(record->ReadyForBGProgress());
    record->StopAndRedoProgress(true);
    EXPECT_TRUE(record->ReadyForBGProgress());
}

TEST_F(BackgroundProgress, TriesAFailedSaveAgainAndEndsIt)
{
    // Both paths of saving have to keep the same times for trying again.
    for (const bool newPath : {true, false}) {
        GameSettings::Instance().UseNewSaveHandler = newPath;
        calls.clear();
        fails = true;
        Play();
        Pass(601);
        EXPECT_EQ(record->Saving, SaveMode::WaitingForSave);
        fails = false;
        // A refused save is tried again after about a minute: 30 seconds are too few, and the next
        // 31 make it 61.
        Pass(30);
        EXPECT_EQ(calls, "save ");
        Pass(31);
        EXPECT_EQ(calls, "save save ");
        EXPECT_EQ(record->Saving, SaveMode::None);

        fails = true;
        Pass(1);
        Play();
        Pass(601);
        // Each pass is long enough for one more attempt. The number of attempts isn't checked,
        // only that they end within ten and leave the record free for its next window.
        for (int i = 0; i < 10; ++i)
            Pass(61);
        EXPECT_EQ(record->Saving, SaveMode::None) << "it has given up";
    }
    // The text after the colon is the failure_reason that the fixture's server gives when it
    // refuses.
    base::Log::TakeWarnings({"failed: no"});
}

// Progress that the server never got is simulated again.
TEST_F(BackgroundProgress, TakesPotionsOnceItIsKept)
{
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.SetBuffInventoryCount(3, 10);
    const auto drink = [&] {
        // The cache is keyed by party, then by buff. Adding instead of assigning makes potions
        // visible that an earlier window should have dropped.
        potions.BackgroundProgressPotionCache[2][3] += 3;
        potions.BackgroundProgressPotionCache[3][3] = 2; // of another party, which isn't saved yet
        Play();
        Pass(601);
    };
    fails = true;
    drink();
    for (int i = 0; i < 10; ++i)
        Pass(61);
    // Ten failed attempts end the save, and the inventory still holds all 10.
    EXPECT_EQ(potions.GetInventoryAmount(3), 10);
    potions.BackgroundProgressPotionCache[2][3] = 3;
    Play(StopReason::Cancel); // nothing is kept of it
    fails = false;
    drink();
    // Only the last 3 potions count: 10 - 3 = 7. Had the cancelled window left its 3 behind, 4
    // would remain, and with the 2 of party 3 booked as well it would be 5.
    EXPECT_EQ(potions.GetInventoryAmount(3), 7);
    base::Log::TakeWarnings({"failed: no"});
}

// In one call: the game may end at any moment.
TEST_F(BackgroundProgress, IsSavedWithWhatItTookFromTheAccount)
{
    std::string sent;
    // The fixture's callback sees just the name of a call, so this script keeps the form itself to
    // look into the save.
    platform::WebRequest::SetScript([&sent](const std::string& url, const std::string& form) {
        if (url.find("saveuserdetails") != std::string::npos)
            sent = form;
        return platform::WebRequest::Answer{200, R"({"success": true})"};
    });
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.SetBuffInventoryCount(3, 10);
    potions.BackgroundProgressPotionCache[2][3] = 3;
    Party().CacheFutureChallengeStatUpdate("kills", 5, UpdateFunction::INC, 1);
    Play();
    Pass(601);
    // The potions and the challenge progress travel inside the entry of the party, so the server
    // can't get the one without the other.
    EXPECT_EQ(tests::UnpackSave(sent)["game_instances"_sym].Items()[0]["account_part"_sym].Write(),
        R"({"potions":{"3":3},"stats":null,"challenges":{"kills":{"value":"5","func":1,"patron_id":1}}})");
    EXPECT_EQ(potions.GetInventoryAmount(3), 7);
    Json next;
    potions.AddSaveData(next, false);
    // Each potion has an entry of its own, so 3 potions make three entries rather than one with an
    // amount.
    ASSERT_EQ(next["used_buffs"_sym].Items().size(), 3u) << "other servers take potions by this list";
    EXPECT_EQ(next["used_buffs"_sym].Items()[0]["booked"_sym], Json(true));
}

// The save of another party must not tell of a level that party 2 has paid for, since the server
// doesn't know of that payment yet. The level goes out with the party's own save.
TEST_F(BackgroundProgress, IsSavedTogetherWithTheLevelsThatItPaidFor)
{
    std::vector<std::string> sent;
    platform::WebRequest::SetScript([&sent](const std::string& url, const std::string& form) {
        if (url.find("saveuserdetails") != std::string::npos) {
            // A level that the save leaves out is written as "null", which makes its absence
            // visible in the list.
            const Json hero = tests::UnpackSave(form)["heroes"_sym].Items()[0];
            sent.push_back(hero["level"_sym].Write());
        }
        return platform::WebRequest::Answer{200, R"({"success": true})"};
    });
    GetHero(1001).ActiveGameInstanceId = 2;
    GetHero(1001).SetLevel(Party(), 7);
    Play();
    UserData::Instance().SaveHandler().SaveInstance(1, Json::Dictionary()); // of the other party
    Pass(1);
    // Even a hero that no longer counts as changed has to be in the party's save, or the payment
    // would arrive without the level.
    GetHero(1001).SaveDataDirty = false; // its battle has ended
    Pass(601);
    // First comes the save for party 1 without the level, then the one of party 2 with level 7.
    EXPECT_THAT(sent, testing::ElementsAre("null", "7"));
}

// Levels that were bought with a window's gold go back when the window is played again, and stay
// once it is saved.
TEST_F(BackgroundProgress, TakesTheLevelsThatItPaidForWithIt)
{
    // Raises the hero at the expense of the party, ends the window and returns the level that the
    // hero has afterwards. Nothing is sent yet.
    const auto level = [this](std::int32_t to) {
        GetHero(1001).ActiveGameInstanceId = 2;
        GetHero(1001).SetLevel(Party(), to);
        Play();
        return GetHero(1001).Level();
    };
    UserData::Instance().EventDispatcher().GameActive = true;
    const std::int32_t before = GetHero(1001).Level();
    EXPECT_EQ(level(before + 2), before + 2);
    GetHero(1001).SaveDataDirty = false; // saved, but the party's own call has failed
    record->StopAndRedoProgress(true);
    EXPECT_EQ(GetHero(1001).Level(), before);
    // The hero was marked as saved with the higher level, so it has to be marked again for the
    // server to learn of the lower one.
    EXPECT_TRUE(GetHero(1001).SaveDataDirty);
    level(before + 3);
    Pass(601);
    record->StopAndRedoProgress(true);
    EXPECT_EQ(GetHero(1001).Level(), before + 3) << "they were saved";
}

// A reset answers with levels of its own. Giving back what the lost catch-up had paid for would
// then overwrite them.
TEST_F(BackgroundProgress, GivesNoLevelsBackAfterAResetByHand)
{
    UserData::Instance().EventDispatcher().GameActive = true;
    BeginCatchUp(3600);
    // The catch-up in the foreground is stopped first, so that the record of party 2 can report
    // its own result below.
    Party().OfflineHandler()->Stop(StopReason::CancelNoReload);
    record->SetBGProgress(Party());
    Hero& hero = GetHero(1001);
    hero.ActiveGameInstanceId = 2;
    // Level 50 is the hero's own, and the ten levels up to 60 are paid for by the party. Only
    // those ten could be given back.
    hero.SetLevel(50);
    hero.SetLevel(Party(), 60);
    fails = true;
    record->OfflineProgressDone(StopReason::RanFullTime, {});
    Pass(1);
    // The refused save leaves a report open, so the levels are still undecided when the reset
    // comes.
    EXPECT_NE(record->OpenReport(), 0);

    fails = false;
    answer = R"({"success": true, "instance_details": {"game_instance_id": 2, "current_area": 1}, "actions":
        [{"action": "offline_reset_heroes", "heroes": {"1001": {"instance_id": 2, "level": 1}}}]})";
    record->StopAndDoManualOfflineReset({});
    Pass(1);
    // The level from the answer stands, neither the 60 nor the 50 from before the purchase.
    EXPECT_EQ(hero.Level(), 1);
    base::Log::TakeWarnings({"failed: no"});
}

// A stop during the save can't call it back. Its answer still decides about the potions, and the
// party is ready again in both cases.
TEST_F(BackgroundProgress, IsBookedThoughItIsStoppedDuringTheSave)
{
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.SetBuffInventoryCount(3, 10);
    // The refused round comes first because it leaves the 10 potions whole for the round that
    // books 3 of them.
    for (const bool lost : {true, false}) {
        fails = lost;
        potions.BackgroundProgressPotionCache[2][3] = 3;
        Play();
        // These are the first two steps of Pass without the wait for the answer, so the save is
        // still under way when the party is stopped.
        Run(601, 1);
        record->Update();
        ASSERT_EQ(record->Saving, SaveMode::Saving);
        record->StopAndRedoProgress(true);
        Pass(1);
        EXPECT_EQ(record->Saving, SaveMode::None);
        EXPECT_EQ(potions.GetUnreservedAmount(3), lost ? 10 : 7);
        EXPECT_TRUE(record->ReadyForBGProgress());
    }
    base::Log::TakeWarnings({"failed: no"});
}

// A catch-up changes the account, which every save tells of.
TEST_F(BackgroundProgress, IsSavedTogetherWithACatchUpInTheForeground)
{
    BeginCatchUp(3600);
    // This save is asked for while the catch-up runs and has to wait for its end. Sent at once, it
    // would tell of an account that the catch-up has already changed.
    UserData::Instance().SaveHandler().SaveInstance(2, Json::Dictionary());
    Pass(1);
    EXPECT_EQ(calls, "");
    Party().InstanceUserData()->OfflineProgressDone(StopReason::RanFullTime, {});
    Pass(1);
    // One call carries both the held save and the result of the catch-up.
    EXPECT_EQ(calls, "save ");
}

TEST_F(BackgroundProgress, LetsACatchUpEndThoughAnotherSaveIsTriedAgain)
{
    fails = true;
    // With a RetryMsg the refused save remains to be tried again. The end of the catch-up must not
    // wait behind it.
    UserData::Instance().SaveHandler().SaveInstance(2, Json::Dictionary(), {.RetryMsg = "Again?"});
    BeginCatchUp(3600);
    Pass(1);
    fails = false;
    bool ended = false;
    Party().InstanceUserData()->OfflineProgressDone(StopReason::RanFullTime, Bind(record, [&ended] { ended = true; }));
    Pass(1);
    EXPECT_TRUE(ended);
    base::Log::TakeWarnings({"failed: no"});
}

// The party is caught up again, and drinks them then.
TEST_F(BackgroundProgress, GivesPotionsBackWhenACatchUpIsNotKept)
{
    struct Quest : base::Object {
        std::int32_t Drunk = 0;
        // A potion that is taken arrives as a negative change, so Drunk goes up; one that is given
        // back lowers it again.
        void Changed(BuffDef&, std::int32_t change) { Drunk -= change; }
    } quest;
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.SetBuffInventoryCount(3, 10);
    UserData::Instance().EventDispatcher().BuffInventoryChanged.Add(Bind<&Quest::Changed>(&quest));
    UserInstanceData& own = *Party().InstanceUserData();
    for (const bool lost : {true, false}) {
        fails = lost;
        BeginCatchUp(3600);
        EXPECT_TRUE(potions.UserActivateBuff(*Party().Controller(), 3, true, 2, false));
        // The 2 potions are reserved at once, although the save hasn't booked them: 10 - 2 = 8.
        EXPECT_EQ(potions.GetUnreservedAmount(3), 8);
        Json save;
        potions.AddSaveData(save, false);
        EXPECT_FALSE(save.Has("used_buffs"_sym)) << "another party's save would tell of them";
        own.OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        EXPECT_EQ(potions.GetUnreservedAmount(3), lost ? 10 : 8);
        // A lost catch-up adds 2 and takes them back, so the kept round starts from 0 again.
        // Counting both the reservation and the booking would give 4.
        EXPECT_EQ(quest.Drunk, lost ? 0 : 2) << "each counts once";
        UserData::Instance().SaveHandler().ResetData(true); // the account is read anew
    }
    BeginCatchUp(3600);
    EXPECT_TRUE(potions.UserActivateBuff(*Party().Controller(), 3, true, 2, false));
    Party().CancelProgressNow(false);
    // The count was 8 after the kept round and 6 after this drink, so the cancelled catch-up has
    // given its 2 back.
    EXPECT_EQ(potions.GetUnreservedAmount(3), 8);
    base::Log::TakeWarnings({"failed: no"});
}

// Its progress is known here and perhaps not there, and the other save would bring a part of it.
TEST_F(BackgroundProgress, IsReadAnewBeforeAnotherSaveWhenACatchUpIsNotKept)
{
    fails = true;
    BeginCatchUp(3600);
    Party().InstanceUserData()->OfflineProgressDone(StopReason::RanFullTime, {});
    int refused = 0;
    // Done may come with success or without. Only refusals are counted, so the 1 below means that
    // the caller was told of the failure once.
    UserData::Instance().SaveHandler().SaveInstance(
        Party(), {.Done = Bind(record, [&refused](bool success) { refused += !success; })});
    Pass(1);
    UserData::Instance().SaveHandler().SaveInstance(Party());
    Pass(1);
    // The one call is that of the catch-up. Both later saves of the party are held back, for they
    // would carry a part of the progress that was refused.
    EXPECT_EQ(calls, "save ");
    UserData::Instance().SaveHandler().ResetData(true);
    EXPECT_EQ(refused, 1);
    base::Log::TakeWarnings({"failed: no"});
}

// The answer is lost, so the next details of the party tell whether the server has it.
TEST_F(BackgroundProgress, IsBookedAfterALongAbsenceThoughTheAnswerIsLost)
{
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.SetBuffInventoryCount(3, 10);
    // The round that never arrived comes first, since it leaves all 10 potions for the one that
    // books 3.
    for (const bool arrived : {false, true}) {
        fails = true;
        record->SetBGProgress(Party());
        potions.BackgroundProgressPotionCache[2][3] = 3;
        BeginCatchUp(3600);
        Party().OfflineHandler()->Stop(StopReason::CancelNoReload);
        record->OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        const std::int64_t number = record->OpenReport();
        EXPECT_NE(number, 0);
        // While it is unsettled, the report is named in the saves of the account.
        EXPECT_EQ(UserData::Instance().GetUserSaveData(false)["open_reports"_sym].Items().size(), 1u);
        // The server's last_run_number settles the report. If it equals the open number, the
        // catch-up has arrived and its potions are booked; with another number, here 1, they are
        // given back.
        record->SetLastUserData(Json::Dictionary{{"last_run_number"_sym, Json(arrived ? number : 1)}});
        EXPECT_EQ(record->OpenReport(), 0);
        EXPECT_EQ(potions.GetUnreservedAmount(3), arrived ? 7 : 10);
    }
    base::Log::TakeWarnings({"failed: no"});
}

// The party waits for its turn, and its own catch-up takes a while. What has passed meanwhile belongs to its next
// window.
TEST_F(BackgroundProgress, LosesNoTimeToItsCatchUp)
{
    Json sent;
    platform::WebRequest::SetScript([&](const std::string& url, const std::string& form) {
        if (url.find("saveuserdetails") != std::string::npos)
            sent = tests::UnpackSave(form)["game_instances"_sym].Items().front();
        return platform::WebRequest::Answer{200, fails ? R"({"success":false,"failure_reason":"no"})" : answer};
    });
    for (const bool lost : {false, true}) {
        fails = lost;
        record->Clear();
        record->SetLastUserData(*Json::Parse(R"({"game_instance_id": 2, "seconds_since_last_save": 3600})"));
        record->SetBGProgress(Party());
        BeginCatchUp(3600);
        // These 90 seconds pass while the catch-up of 3600 is being played, so they aren't part of
        // what it reports.
        Run(90, 1);
        Party().OfflineHandler()->Stop(StopReason::CancelNoReload);
        record->OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        EXPECT_EQ(sent["seconds_caught_up"_sym], Json(3600));
        ASSERT_TRUE(record->CurrentBGWindow());
        // A kept catch-up leaves a window of 600 + 90 = 690 seconds. The tolerance covers the
        // moments spent on saving.
        EXPECT_NEAR(double(record->CurrentBGWindow()->Length()), lost ? 600 : 690, 2); // else all is played again
    }
    base::Log::TakeWarnings({"failed: no"});
}

// A party in the background plays the time with its next window, the one on the screen with its next catch-up.
TEST_F(BackgroundProgress, LosesNoTimeThatIsTooShortForACatchUp)
{
    record->Clear();
    UserData::Instance().SetInstanceData(*Json::Parse(R"({"game_instance_id": 2, "seconds_since_last_save": 80})"));
    ASSERT_TRUE(record->CurrentBGWindow());
    // The usual 600 seconds and the 80 that were too few for a catch-up.
    EXPECT_EQ(record->CurrentBGWindow()->Length(), 680);

    Party().InstanceLoadTimeSinceLastSave = 80;
    EXPECT_EQ((*Party().GetSaveObject(false))["seconds_behind"_sym], Json(80));
    BeginCatchUp(80);
    // The catch-up has taken over the 80 seconds. Left in the save, they would be counted a second
    // time.
    EXPECT_FALSE(Party().GetSaveObject(false)->Has("seconds_behind"_sym));
}

// What is on the server must not be played again, and the party must not wait for ever.
TEST_F(BackgroundProgress, GoesOnAfterAChangeWhileItsCatchUpIsSaved)
{
    for (const bool lost : {false, true}) {
        fails = lost;
        // Neither these 3000 seconds nor the 3600 of the catch-up may turn up in the window that
        // is opened below.
        Run(3000, 1); // the account was read long ago
        record->SetBGProgress(Party());
        BeginCatchUp(3600);
        // Without a window the party has nothing to go on with, so a new one has to be there after
        // the save, whatever its answer was.
        record->SetCurrentBGWindow({});
        Party().OfflineHandler()->Stop(StopReason::CancelNoReload);
        record->OfflineProgressDone(StopReason::RanFullTime, {});
        // The change comes after the result is handed over and before its answer, as no Pass lies
        // between.
        record->StopAndRedoProgress(true);
        Pass(1);
        ASSERT_TRUE(record->CurrentBGWindow());
        EXPECT_NEAR(double(record->CurrentBGWindow()->Length()), 600, 2);
        record->SetAssignedGameInstance(nullptr); // here the party in the foreground has played it
        Pass(1);
        EXPECT_TRUE(record->ReadyForBGProgress());
    }
    base::Log::TakeWarnings({"failed: no"});
}

// What isn't kept is played again, and the core uses the same potions.
TEST_F(BackgroundProgress, CountsPotionsOfACoreOnceItIsKept)
{
    UserData& user = UserData::Instance();
    user.BuffHandler().SetBuffInventoryCount(3, 10);
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(R"({"tikkor_core_defines": [{"core_id": 2}]})"), true);
    user.TikkorHandler().ReadData(
        *Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1, "buffs": {"3": 1}}}})"));
    TikkorCoreData& core = *user.TikkorHandler().GetTikkorCoreDataByInstance(1);
    core.TogglePreferences[TikkorAutoTask::Buff] = true;
    core.ActiveAutoTasks.push_back(TikkorAutoTask::Buff);
    // The lost round comes first: had its use been counted, the kept one would end at 2 instead of
    // 1.
    for (const bool lost : {true, false}) {
        fails = lost;
        BeginCatchUp(3600);
        Party().Controller()->TryUseAutoBuffRange(1, -1, true);
        // The core has used its potion by now, but the statistics wait for the save.
        EXPECT_EQ(user.StatHandler().TikkorBuffUses, 0);
        Party().InstanceUserData()->OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        EXPECT_EQ(user.StatHandler().TikkorBuffUses, lost ? 0 : 1);
        user.SaveHandler().ResetData(true); // the account is read anew
    }
    base::Log::TakeWarnings({"failed: no"});
}

// An automation core may have sent the heroes home, which only the lost answer told.
TEST_F(BackgroundProgress, KeepsLevelsToItselfUntilTheAccountIsReadIfTheAnswerIsLost)
{
    UserData::Instance().EventDispatcher().GameActive = true;
    Hero& hero = GetHero(1001);
    hero.ActiveGameInstanceId = 2;
    fails = true;
    record->SetBGProgress(Party());
    BeginCatchUp(3600);
    Party().OfflineHandler()->Stop(StopReason::CancelNoReload);
    hero.SetLevel(Party(), 60);
    record->OfflineProgressDone(StopReason::RanFullTime, {});
    Pass(1);
    // OpenReport is read before the new data settles it, so the number matches and the catch-up
    // counts as arrived.
    record->SetLastUserData(Json::Dictionary{{"last_run_number"_sym, Json(record->OpenReport())}});
    EXPECT_EQ(hero.Level(), 60);
    hero.MarkAsDirty(); // whatever else has changed
    const Json sent = UserData::Instance().GetUserSaveData(false)["heroes"_sym].Items()[0];
    // The hero is still sent, only without its level. A level of 60 could undo on the server what
    // a core has done there.
    EXPECT_TRUE(sent.Has("hero_id"_sym) && !sent.Has("level"_sym)) << sent.Write();
    record->Clear();
    // Clearing the record ends the hold on the levels.
    EXPECT_FALSE(record->HasUnsavedLevels(hero));
    base::Log::TakeWarnings({"failed: no"});
}

TEST_F(BackgroundProgress, IsReportedOnTheOldPathOfSavesToo)
{
    GameSettings::Instance().UseNewSaveHandler = false;
    std::string sent;
    platform::WebRequest::SetScript([&sent](const std::string& url, const std::string& form) {
        // Later calls of other kinds must not replace the save, so the old text is kept for them.
        sent = url.find("saveuserdetails") == std::string::npos ? sent : form;
        return platform::WebRequest::Answer{200, R"({"success": true})"};
    });
    BeginCatchUp(600);
    Run(1);
    Play();
    Pass(601);
    const Json report = tests::UnpackSave(sent)["game_instances"_sym].Items().front()["offline_progress_details"_sym];
    EXPECT_TRUE(report.Has("stop_reason"_sym)) << report.Write();
}

TEST_F(BackgroundProgress, IsLostByAResetByHand)
{
    UserData& user = UserData::Instance();
    user.BuffHandler().BackgroundProgressPotionCache[2][1] = 3;
    Play();
    // The answer brings the party's new state and the currency with it, and both are expected to
    // be taken over.
    answer = R"({"success": true, "reset_details": {"new_resets_number": 4},
        "instance_details": {"game_instance_id": 2, "current_area": 1, "gold": "0"},
        "reset_currencies": [{"currency_id": 1, "current_amount": 7}]})";
    int told = 0;
    record->StopAndDoManualOfflineReset(Bind(record, [&told] { ++told; }));
    // The reset is under way until the Pass below, and a second one must not be started meanwhile.
    EXPECT_FALSE(record->CanDoManualReset());
    EXPECT_FALSE(record->IsGone()) << "its card stays";
    Pass(1);
    // The window was waiting for its save, but only the reset is sent. What it had gathered goes
    // with the old run, including the cached potions.
    EXPECT_EQ(calls, "reset ");
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(record->CanDoManualReset());
    EXPECT_EQ(record->GetInstanceSummary().Area, 1);
    EXPECT_EQ(user.ResetCurrencyHandler().GetResetCurrencyByID(1)->CurrentAmount, 7); // asked for afterwards
    EXPECT_TRUE(user.BuffHandler().BackgroundProgressPotionCache.IsEmpty());
}

TEST_F(BackgroundProgress, EndsACatchUpInEveryCase)
{
    GameSettings& settings = GameSettings::Instance();
    // The caller waits for its callback, so it has to come exactly once on either path, even when
    // saving isn't allowed and nothing can be sent.
    for (const bool newPath : {true, false})
        for (const bool allowed : {true, false}) {
            settings.UseNewSaveHandler = newPath;
            settings.AllowSave = allowed;
            int told = 0;
            record->SetActive(Party());
            record->OfflineProgressDone(StopReason::RanFullTime, Bind(record, [&told] { ++told; }));
            Pass(1);
            EXPECT_EQ(told, 1);
            EXPECT_EQ(record->Saving, SaveMode::None);
        }
    // The settings outlive this test, so saving is allowed again.
    settings.AllowSave = true;
}

// Else it would be loaded, played and refused again without a pause.
TEST_F(BackgroundProgress, WaitsAfterACatchUpThatIsNotKept)
{
    GameSettings& settings = GameSettings::Instance();
    settings.UseMovedBGProgress = true;
    const std::int32_t adventure = Party().GetActiveCampaignData().GetAdventureDef()->ID;
    for (const bool newPath : {false, true}) {
        settings.UseNewSaveHandler = newPath;
        // The server says that an hour is missing and that it needs a catch-up, which makes the
        // party ready at once.
        record->SetLastUserData(*Json::Parse(base::Concat(R"({"current_adventure_id": )", adventure,
            R"(, "seconds_since_last_save": 3600, "offline_progress_required": 1})")));
        EXPECT_TRUE(record->ReadyForBGProgress()) << newPath;
        fails = true;
        record->SetActive(Party());
        record->OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        record->SetAssignedGameInstance(nullptr); // as it happens to a party that nobody watches
        EXPECT_FALSE(record->ReadyForBGProgress()) << newPath;
        // The pause after the refusal is as long as the record itself still wants to simulate.
        Run(record->SecondsToSimulate(), 10);
        EXPECT_TRUE(record->ReadyForBGProgress()) << newPath;
    }
    EXPECT_FALSE(base::Log::TakeWarnings().empty());
}

// A save that was lost may have arrived: then an automation core has sent the heroes home, and they must not go on with
// their old levels.
TEST_F(BackgroundProgress, ReadsTheAccountAnewWhenACatchUpIsNotKept)
{
    UserChallengeHandler& quests = UserData::Instance().ChallengeHandler();
    // Reads the same answer of the server each time, with 20 kills. Whether a higher local number
    // survives shows if the local progress is still trusted.
    const auto readQuests = [&quests] {
        quests.ReadData(
            *Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 7, "user_data": {"stats": {"kills": "20"}}}]})"));
        return quests.GetChallengeSetByID(7);
    };
    bool& readsAnew = Game::Instance().ClearAndReloadOnNextUpdate;
    UserInstanceData& own = *Party().InstanceUserData();
    for (const bool lost : {false, true}) {
        fails = lost;
        own.SetActive(Party());
        readQuests()->GetStats()["kills"_sym] = 50; // with those of the catch-up
        own.OfflineProgressDone(StopReason::RanFullTime, {});
        Pass(1);
        // The exchange also clears the flag, so the next round starts without a reload asked for.
        EXPECT_EQ(std::exchange(readsAnew, false), lost);
        // After a kept catch-up the 50 kills win over the 20 just read, as the server may be
        // behind. After a lost one they must yield.
        EXPECT_EQ(readQuests()->GetStats().Get("kills"_sym), lost ? 20 : 50);
    }
    base::Log::TakeWarnings({"failed: no"});
}

}
