/*
 * Plays against a real play server and spoils the line between them, then compares what the game
 * believes with what the server wrote to the account's file. BadLine logs in on construction; a
 * test sets a fault for the next calls, saves, and Await runs worker and game clock until no
 * request is left. The rule behind many of the tests is that what a failed save contained goes
 * with the next one, and that the server books it once even if its answer got lost.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/data/game_data.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_base.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/platform/device_user.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/update_function.h"
#include "game/user/stats/user_external_achievement_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/web/web_request.h"
#include "tests/game/battle/battle_world.h"
#include "tests/playserver/client.h"

#include <gmock/gmock.h>
#include <thread>

namespace game
{

using base::Concat;
using testing::HasSubstr;
using testing::Not;

namespace
{

// A game and a real play server, with a line between them that fails in every way there is. The game's clock runs as
// fast as a test likes, so nobody waits.
struct BadLine : BattleWorld {
    // PlayServerTest is a test fixture, used here as a plain member. That needs a body for
    // TestBody and the members used here made public.
    struct Server : playserver::PlayServerTest {
        void TestBody() override { }
        using PlayServerTest::Control;
        using PlayServerTest::folder;
        using PlayServerTest::Pass;
        using PlayServerTest::port;
        using PlayServerTest::Restart;
        using PlayServerTest::server;
        using PlayServerTest::settings;
    };

    BadLine()
    {
        // The log goes into the server's folder, where a test can read it back.
        base::Log::WriteToFile(LogFile());
        UseDemoContent();
        LoadDefinitions();
        Game::Instance().ClearGameInstances();
        GameSettings::Instance().PlatformID = "device";
        engine::EngineSettings::Instance().WebRoot = server.server->Address();
        LogIn();
        user.InitActive();
    }
    ~BadLine() override
    {
        // The body runs before the members are destroyed, so the log is let go and calls and
        // worker are stopped while the server and its folder still exist.
        base::Log::WriteToFile({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    void LogIn()
    {
        device->LoadFromPlatform(Bind(&user, [this] { user.InitializeSession({}, {}); }));
        Await();
    }
    // Until no call is under way.
    void Await(double step = 0.02)
    {
        // Each round gives step seconds to the game and about a millisecond to the threads. With
        // 5000 rounds the default allows 100 seconds of the game, and a step of 1 allows 5000,
        // enough for a hanging call to time out. If the rounds run out, the check below fails.
        for (int i = 0; i < 5000 && base::Object::Count<engine::JSONRequestBase>() > 0; ++i) {
            platform::Worker::Deliver();
            Run(step, step);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_EQ(base::Object::Count<engine::JSONRequestBase>(), 0);
    }
    bool LoadDefinitionsAgain()
    {
        bool loaded = false;
        engine::GameData::Instance().CurrentDataSet = &OstvarsGameDataSet::Instance();
        engine::GameData::Instance().LoadServerData(Bind(&user, [&loaded] { loaded = true; }), true);
        // Await alone would return between a failed call and the next try, when no call is under
        // way. Running the clock in each round brings the next try about.
        for (int i = 0; i < 500 && !loaded; ++i) {
            platform::Worker::Deliver();
            Run(0.1);
            Await();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return loaded;
    }
    // Sets a fault for the next saves, in the words of the server's test controls.
    void Expect(std::string_view fault) { server.Control("next", Concat(R"({"call":"saveuserdetails",)", fault, "}")); }
    // Saves, and returns what the caller is told.
    std::string Save(double step = 0.02)
    {
        std::string told;
        SaveOptions options;
        // Appends, so a caller that is told twice or not at all shows up in the comparison.
        options.Done = Bind(&user, [&told](bool success) { told += success ? "saved" : "failed"; });
        user.SaveHandler().SaveUserData(std::move(options));
        Await(step);
        return told;
    }
    std::string LogFile() const { return server.folder / "log.txt"; }
    std::string AccountFile() const { return server.settings.data + "/1.json"; }
    // Begins to play with potions that the server knows of, too, and the items that it keeps.
    void OwnPotions(std::int32_t id, std::int32_t count, const std::string& items = "[]")
    {
        const std::string buffs = Concat(R"([{"buff_id": )", id, R"(, "inventory_amount": )", count, "}]");
        // The server is taken down while its file is changed, and starts on the new content with
        // Restart. Its address is set again afterwards.
        server.server.reset();
        Json stored = *Json::Parse(*platform::ReadFile(AccountFile()));
        Json& details = playserver::At(stored, "details"_sym);
        details.Set("buffs"_sym, *Json::Parse(buffs));
        details.Set("loot"_sym, *Json::Parse(items));
        platform::WriteFile(AccountFile(), stored.Write());
        server.Restart();
        engine::EngineSettings& settings = engine::EngineSettings::Instance();
        settings.WebRoot = server.server->Address();
        // The game gets the same potions as the server, and the instance_id of the session that is
        // logged in.
        const std::string account
            = Concat(R"({"instance_id": )", settings.JSONDefaults.Get("instance_id"), R"(, "buffs": )", buffs, "}");
        Begin({.heroes = {{.id = 1001}}, .watched = true, .account = account});
    }
    // The party catches up on ten minutes, and has used potions in them. Stopping the catch-up ends them.
    void DrinkWhileAway(std::int32_t potion, std::int32_t amount)
    {
        UserInstanceData& party = *Party().InstanceUserData();
        // The first time, the party may have no data from the server yet, so the details of
        // instance 1 are fetched first.
        if (!party.LastUserData().AsDictionary()) {
            ServerRequests::Instance().GetUserGameInstanceDetailsCall(
                Bind(&user, [this](const Json& answer) { user.SetInstanceData(answer["details"_sym]); }), 1);
            Await();
        }
        BeginCatchUp(600);
        party.SetBGWindow();
        party.SetBGProgress(Party());
        // Potions drunk in the catch-up are counted in the cache of party 1 and are not taken from
        // the inventory here.
        user.BuffHandler().BackgroundProgressPotionCache[1][potion] += amount;
    }
    std::int32_t BossKillsOnDisk() const
    {
        const auto file = platform::ReadFile(AccountFile());
        const auto account = Json::Parse(file.value_or(""));
        // -1 means that there is no readable account, 0 that it has no such count.
        return account ? (*account)["details"_sym]["stats"_sym].Read("boss_kills"_sym, 0) : -1;
    }

    Server server;
    UserData& user = UserData::Instance();
    // A reference into the account, so changing it in a test is progress to save. It is set up
    // from user, which must stay declared above it.
    std::int32_t& bossKills = user.StatHandler().BossKills;
    const Ref<DeviceUser> device = New<DeviceUser>();
};

}

TEST_F(BadLine, CostsNoProgress)
{
    // A reply that is no JSON, like the hotel's page, or a lost one is tried again: once costs
    // only a retry, three times uses up the tries. A proper answer that refuses fails the save at
    // once.
    const struct {
        const char* fault; // for all that is sent of one save
        const char* told;
        // Game seconds for each round of Await. A hanging call ends by its timeout, so those rows
        // take 1 instead of 0.02.
        double step = 0.02;
    } cases[] = {
        {R"("answer":{"success":false,"error_code":5,"failure_reason":"Back soon"})", "failed"},
        {R"("answer":{"success":false,"error_code":6})", "failed"},
        {R"("answer":{"success":false,"error_code":22,"failure_reason":"old"})", "failed"},
        {R"("answer":{"success":false,"failure_reason":"no"})", "failed"},
        {R"("answer":{"success":"true"})", "failed"},
        {R"("answer":{})", "failed"},
        {R"("answer":[true],"times":3)", "failed"},
        {R"("raw":"<html>Welcome to this hotel's network</html>","times":3)", "failed"},
        {R"("raw":"<html>Welcome to this hotel's network</html>")", "saved"},
        {R"("raw":"","times":3)", "failed"},
        {R"("raw":"Bad Request","times":3)", "saved"},
        {R"("answer":{"success":true,"switch_play_server":"http://elsewhere.test/"})", "failed"},
        {R"("drop":true,"times":4)", "failed"}, // on a line that was open already it is sent once more
        {R"("drop":true)", "saved"},
        {R"("cut":20,"times":3)", "failed"},
        {R"("cut":100)", "saved"},
        {R"("hang":true,"times":3)", "failed", 1},
        {R"("hang":true)", "saved", 1},
    };
    for (const auto& [fault, told, step] : cases) {
        SCOPED_TRACE(fault);
        // A new kill for each row, so an account file left from the row before can't pass the
        // check.
        bossKills += 1;
        Expect(fault);
        EXPECT_EQ(Save(step), told);
        // Changes of the failed save go with the next one, though nothing has changed since.
        EXPECT_EQ(Save(), "saved");
        EXPECT_EQ(BossKillsOnDisk(), bossKills);
    }
    base::Log::TakeWarnings(
        {"server call saveuserdetails failed", "JSON RESPONSE ERROR", "not switched to another play server"});
}

TEST_F(BadLine, PaysABossOnce)
{
    const std::string session
        = Concat(R"({"instance_id": )", engine::EngineSettings::Instance().JSONDefaults.Get("instance_id"), "}");
    Begin({.heroes = {{.id = 1001}}, .watched = true, .account = session});
    Party().OweBossChest(5);
    const auto save = [this] {
        std::string told;
        user.SaveHandler().SaveInstance(
            Party(), {.Done = Bind(&user, [&told](bool success) { told = success ? "saved" : "failed"; })});
        Await();
        return told;
    };
    Expect(R"("cut":20,"times":3)"); // the server books the chest, and the game never hears of it
    EXPECT_EQ(save(), "failed");
    // The same chest is sent again, and the server has to recognise it. Booked a second time, it
    // would bring more than the 10 rubies below.
    EXPECT_EQ(save(), "saved");
    EXPECT_EQ(save(), "saved");
    Party().AwardWaitingBossLoot(true, true);
    EXPECT_EQ(user.RedRubies(), 10);
    const Json account = *Json::Parse(*platform::ReadFile(server.settings.data + "/1.json"));
    EXPECT_EQ(account["details"_sym]["red_rubies"_sym], Json(10));
    base::Log::TakeWarnings({"server call saveuserdetails failed", "JSON RESPONSE ERROR", "not downloaded"});
}

// Whatever happens to the saves, and whenever the game ends: the account has paid for the progress that it has.
TEST_F(BadLine, BooksAPartyTogetherWithWhatItDrank)
{
    // Each round of play drinks 2 potions and gains 5 in a challenge. The file must fit together
    // after each step: with 15 gained, 3 rounds are booked and 900 - 3 * 2 = 894 potions are left.
    constexpr std::int32_t potion = 3, owned = 900, drunk = 2, gained = 5;
    OwnPotions(potion, owned);
    user.ChallengeHandler().RefreshData();
    Await();
    ASSERT_TRUE(user.ChallengeHandler().GetChallengeSetByID(1));
    const Symbol counter = user.ChallengeHandler().GetChallengeSetByID(1)->GetChallegeDefByID(1)->UserStat;

    UserInstanceData& party = *Party().InstanceUserData();
    const auto look = [&](const char* when) {
        const Json details = (*Json::Parse(*platform::ReadFile(AccountFile())))["details"_sym];
        const Json* const set = playserver::FindRecord(details["challenge_sets"_sym], "challenge_set_id"_sym, 1);
        const std::int32_t runs = set ? (*set)["stats"_sym][counter].To(0) / gained : 0;
        EXPECT_EQ(details["buffs"_sym].Items()[0]["inventory_amount"_sym].To(0), owned - runs * drunk) << when;
        return runs;
    };
    const auto play = [&] {
        DrinkWhileAway(potion, drunk);
        Party().CacheFutureChallengeStatUpdate(counter.Text(), gained, UpdateFunction::INC, 1);
        Party().OfflineHandler()->Stop(StopReason::RanFullTime);
    };
    const std::array faults{R"("cut":20,"times":3)", R"("drop":true,"times":4)", R"("answer":{"success":false})"};
    // A fixed seed, so each run meets the same sequence of faults.
    base::SeededRandom luck(10);
    for (int step = 0; step < 25; ++step) {
        SCOPED_TRACE(step);
        // New progress is made only when no save of the party is pending; otherwise the step only
        // tries to send what is there.
        if (party.Saving == SaveMode::None)
            play();
        const std::int32_t fault = luck.Next(0, 5);
        if (fault < std::ssize(faults))
            Expect(faults[std::size_t(fault)]);
        if (luck.Next(0, 2) == 0) {
            bossKills += 1;
            user.EventDispatcher().FireChallengeChanged(*New<ChallengeDef>(nullptr, nullptr));
            user.SaveHandler().SaveInstance(1, Json::Dictionary()); // the account alone
        } else {
            // Ten minutes of the game pass, then the party sends its own report. The other branch
            // saves the account without it.
            Run(601, 1);
            party.Update();
        }
        Await(0.5);
        look(fault < std::ssize(faults) ? faults[std::size_t(fault)] : "saved");
    }
    // With nothing booked the sums would fit too, so some rounds must have arrived.
    EXPECT_GT(look("end"), 2);
    base::Log::TakeWarnings({"server call saveuserdetails failed", "JSON RESPONSE ERROR", "downloads wait"});
}

// The server has booked a save and a party's report, and the answers got lost. Then it tells how many potions are left.
TEST_F(BadLine, ShowsEachPotionThatTheServerCounts)
{
    // Of 10 potions one is used at once, 2 are drunk in the catch-up and the quest brings 2: 10 -
    // 1 - 2 + 2 = 9.
    constexpr std::int32_t potion = 1, owned = 10, drunkAway = 2, reward = 2;
    std::string items;
    for (int i = 1; i <= 20; ++i) // for a quest that brings potions
        items += Concat(i > 1 ? "," : "", R"({"hero_id":1001,"slot_id":)", i, "}");
    OwnPotions(potion, owned, Concat("[", items, "]"));
    ASSERT_TRUE(user.BuffHandler().UseBuffWithoutActivating(potion));
    Expect(R"("cut":20,"times":3)");
    EXPECT_EQ(Save(), "failed");

    UserInstanceData& party = *Party().InstanceUserData();
    DrinkWhileAway(potion, drunkAway);
    Party().OfflineHandler()->Stop(StopReason::RanFullTime);
    Expect(R"("cut":20,"times":3)");
    Run(601, 1);
    party.Update();
    Await(0.5);
    // The report is still open on the game's side, as its answer got lost, though the server has
    // booked it.
    ASSERT_NE(party.OpenReport(), 0);

    ServerRequests::Instance().ClaimGuideQuest(
        7, Bind(&user, [this](const Json& answer) { user.ReadActions(&Party(), answer); }));
    Await();
    constexpr std::int32_t left = owned - 1 - drunkAway + reward;
    EXPECT_EQ(user.BuffHandler().GetUnreservedAmount(potion), left);
    for (int i = 0; i < 100 && party.OpenReport() != 0; ++i) {
        Run(10, 1);
        party.Update();
        Await(0.5);
    }
    EXPECT_EQ(party.OpenReport(), 0);
    // Closing the report must not subtract its potions again, as the server's count had them
    // already.
    EXPECT_EQ(user.BuffHandler().GetInventoryAmount(potion), left);
    base::Log::TakeWarnings({"server call saveuserdetails failed", "JSON RESPONSE ERROR", "downloads wait"});
}

TEST_F(BadLine, TellsNobodyWhatOpensTheAccount)
{
    const std::string hash = GameSettings::Instance().Hash;
    // A short hash could turn up in a text by chance, and an empty one is part of any text, so the
    // searches below need a long one.
    ASSERT_GT(hash.size(), 20u);
    for (const char* fault :
        {R"("raw":"oh","times":3)", R"("answer":{"success":false,"failure_reason":"Outdated instance id"})",
            R"("answer":{"success":true,"switch_play_server":"http://elsewhere.test/"})"}) {
        Expect(fault);
        EXPECT_EQ(Save(), "failed");
    }
    base::Log::TakeWarnings(
        {"server call saveuserdetails failed", "JSON RESPONSE ERROR", "not switched to another play server"});
    const std::string reports = server.Control("log", {}).Write();
    // Both reports must have been sent, or the search for the hash in them would prove nothing.
    EXPECT_THAT(reports, HasSubstr("reportinstanceexpired"));
    EXPECT_THAT(reports, HasSubstr("reportException"));
    EXPECT_THAT(reports, Not(HasSubstr(hash)));
    const std::string log = platform::ReadFile(LogFile()).value_or("");
    EXPECT_THAT(log, HasSubstr("saveuserdetails"));
    EXPECT_THAT(log, Not(HasSubstr(hash)));

    device->SupportLinkURL = "https://help.test/?a=b";
    EXPECT_THAT(device->GetSupportUrl(), HasSubstr(hash));
    device->SupportLinkURL = "http://help.test/?a=b";
    EXPECT_THAT(device->GetSupportUrl(), Not(HasSubstr(hash)));
}

// The game stands still meanwhile.
TEST_F(BadLine, AsksForDefinitionsUntilTheServerIsBack)
{
    // Four drops use up a whole call, as with the saves, so the game has to begin another by
    // itself.
    server.Control("next", R"({"call":"getDefinitions","drop":true,"times":4})");
    EXPECT_TRUE(LoadDefinitionsAgain());
    base::Log::TakeWarnings({"server call getDefinitions failed", "JSON RESPONSE ERROR", "details were null"});
}

// An answer that neither brings definitions nor confirms stored ones doesn't replace them.
TEST_F(BadLine, AsksAgainForDefinitionsAfterAnAnswerWithoutAny)
{
    // The first one confirms what the game hasn't stored yet.
    for (const std::string_view confirmation : {"true", "\"maybe\""}) {
        SCOPED_TRACE(confirmation);
        const auto calls = [this] {
            return std::ranges::count(server.Control("log", {}).Items(), Json("getDefinitions"),
                [](const Json& call) { return call["call"_sym]; });
        };
        const auto before = calls();
        server.Control("next",
            Concat(R"({"call":"getDefinitions","answer":{"success":true,"passed_checksum":)", confirmation, "}}"));
        EXPECT_TRUE(LoadDefinitionsAgain());
        // One call gets the answer without definitions and a second one brings them.
        EXPECT_EQ(calls(), before + 2);
        base::Log::TakeWarnings({"answered without definitions"});
    }
}

// Most handlers save only what is new.
TEST_F(BadLine, LosesNoNewsOfAnyHandler)
{
    Save(); // what a new account has to tell
    user.HeroHandler().GetHeroByID(1001)->SaveDataDirty = true;
    user.EventDispatcher().FireChallengeChanged(*New<ChallengeDef>(nullptr, nullptr));
    user.ExternalAchievementHandler().Granted(7);
    bossKills = 9;
    const Json sent = user.GetUserSaveData(false);
    // After a failure the handlers must offer the same news again in full; only SaveFinished lets
    // it go.
    user.SaveFailed({});
    const Json again = user.GetUserSaveData(false);
    for (const char* key : {"heroes", "challenge_sets", "external_achievements"}) {
        EXPECT_TRUE(sent.Has(Symbol(key))) << key;
        EXPECT_EQ(again[Symbol(key)], sent[Symbol(key)]) << key;
    }
    EXPECT_EQ(again["stats"_sym]["boss_kills"_sym], sent["stats"_sym]["boss_kills"_sym]);
    user.SaveFinished({}, {});
    const Json later = user.GetUserSaveData(false);
    for (const char* key : {"heroes", "challenge_sets", "external_achievements"})
        EXPECT_FALSE(later.Has(Symbol(key))) << key;
}

// Servers that send the game to each other.
TEST_F(BadLine, EndsASwitchThatGoesInCircles)
{
    bossKills = 7;
    // The server names itself as the place to go, for up to 100 calls. The game has to give up by
    // itself, after 4.
    Expect(Concat(R"("times":100,"answer":{"success":true,"switch_play_server":")", server.server->Address(), "\"}"));
    EXPECT_EQ(Save(), "failed");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 2u);
    const Json log = server.Control("log", {});
    EXPECT_EQ(std::ranges::count(log.Items(), Json("saveuserdetails"), [](const Json& c) { return c["call"_sym]; }), 4);
}

TEST_F(BadLine, GivesTheAccountBackToWhoReturns)
{
    playserver::Client other(server.port);
    // A minute passes on the server before the account changes hands, here and again before the
    // game returns.
    server.Pass(60);
    other.Play();
    bossKills = 3;
    EXPECT_EQ(Save(), "failed");
    EXPECT_EQ(Save(), "failed") << "it must not take what the other one plays";
    server.Pass(60);
    // Saving again isn't enough to get the account back; that takes a new login. The count is set
    // to 4 after it, so the 3 of the refused saves can't be mistaken for it.
    user.Reset();
    LogIn();
    user.InitActive();
    bossKills = 4;
    EXPECT_EQ(Save(), "saved");
    EXPECT_EQ(BossKillsOnDisk(), 4);
}

}
