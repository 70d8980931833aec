/*
 * Checks the game's server calls from both ends: the text they send, and what reaches the caller
 * and the player when an answer comes late, broken or not at all. The Wire tests put a script in
 * place of the network and compare what it is given. The RealServer tests talk to a play server on
 * loopback: Control arms a fault, Ask makes the call and returns its answer, and Boxes has
 * collected what the player would have seen. GameSettings, EngineSettings and ServerRequests are
 * singletons, so a call sees what was set there before it. Login therefore has to precede the
 * calls that a RealServer test is about.
 */
#include "game/server/server_requests.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_base.h"
#include "engine/network/request_boxes.h"
#include "game/app/game_settings.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/server/server_call.h"
#include "game/user/features/tikkor_layout_save_def.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"
#include "tests/playserver/client.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

namespace game
{

namespace
{

using engine::RequestResponse;

// Takes the place of the player's boxes and writes their texts down, each followed by a space. A
// message also leaves the name of its button, so "Back soon" with the button "Ok" becomes "Back
// soon [Ok] ", while the error "no" becomes just "no ". The tests tell the two kinds apart by
// that.
struct Boxes : engine::RequestBoxes {
    std::string shown;
    void ShowMessage(const Message& box) override
    {
        shown += base::Concat(box.Text, " [", box.CloseText, "] ");
        if (closes)
            box.Closed();
    }
    // While this is true, ShowMessage calls Closed before it returns, as if the player had pressed
    // the button. When it is false, the box counts as still open.
    bool closes = true; // at once
    void ShowError(std::string_view text, float) override { shown += base::Concat(text, " "); }
    Waiting ShowWaiting(std::string_view text, float) override
    {
        waits += base::Concat(text, " ");
        return {};
    }
    // Kept apart from shown, because some tests expect a waiting text and others demand that
    // neither kind appears.
    std::string waits;
};

// --- What is sent

struct Wire : testing::Test {
    Wire()
    {
        // The script captures this fixture, so it must not outlive it; the destructor takes it out
        // again.
        platform::WebRequest::SetScript([this](const std::string& url, const std::string& body) {
            // Without what every call has.
            const std::string& all = body.empty() ? url : body;
            // 6 is the length of "&hash=", so the cut starts at the value of the hash.
            const std::size_t from = all.find("&hash=") + 6;
            // The value of the hash is part of what is kept, so an expected text that starts with
            // "&" also demands that the hash is empty. A call with a body is cut from the body
            // instead of the address and gets " in a form" appended, which tells the two ways of
            // sending apart.
            sent = all.substr(from, all.find("&timestamp=") - from) + (body.empty() ? "" : " in a form");
            return platform::WebRequest::Answer{200, R"({"success":true})"};
        });
    }
    ~Wire() override
    {
        // Goes first, since the script writes into sent, which dies with the fixture.
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }
    std::string sent;
    ServerRequests& calls = ServerRequests::Instance();
};

// Each row gives the exact text, order of the parameters included. Spellings differ from call to
// call and have to stay that way: SoftReset sends true beside 1, TrialsOpenCampaign sends True and
// False, PurchaseSeasonRewards sends the ids 3 and 4 as the JSON list [3,4], and
// MoveValdrunInstance sends them as plain 3,4.
TEST_F(Wire, SpeaksAsTheServerDoes)
{
    const std::int32_t ids[]{3, 4};
    // The & in the name has to go out as %26, or it would end the parameter early. The number 7
    // used as a key turns into the text "7", as JSON has no other keys.
    FormationSaveV2Def formation;
    formation.SaveID = 9;
    formation.Name = "a&b";
    formation.Formation = {1, -1};
    formation.Specializations[7] = {12};
    formation.Familiars["clicks"_sym] = {2};
    // CoreId is 2 here, yet DeleteTikkorLayoutSave has to send core_id=-1, while the save's id and
    // grid go out as they are. The empty second part of the grid must survive as [].
    TikkorLayoutSaveDef layout;
    layout.SaveId = 5;
    layout.CoreId = 2;
    layout.Grid = {{1, 2}, {}};
    // Optional parameters are left out rather than sent blank: campaign 0 sends no campaign_id,
    // campaign 2 does. Large numbers get an exponent with an escaped plus sign, so 1.5e30 becomes
    // 1.5E%2B30. In the OpenGenericChest row the last two arguments are the chests held, 4, and
    // the number to open, 3.
    const struct {
        std::function<void()> call;
        std::string_view sent;
    } cases[] = {
        {[&] { calls.GetCampaignDetails(1, {}, 0); }, "&game_instance_id=1"},
        {[&] { calls.GetCampaignDetails(1, {}, 2); }, "&game_instance_id=1&campaign_id=2"},
        {[&] { calls.SetCurrentObjective(1, 2, 3, {}); }, "&game_instance_id=1&adventure_id=2&time_gate_objective=3"},
        {[&] { calls.SetCurrentObjective(1, 2, 3, {}, 4); },
            "&game_instance_id=1&adventure_id=2&time_gate_objective=3&patron_after_gate=4"},
        {[&] { calls.SoftReset(1, 8, {}, false, true, true, false); },
            "&include_free_play_objectives=true&abandon_objective=false&ad_buff_enabled=true&reset_number=8"
            "&game_instance_id=1&manual_reset=1&bg_reset=0"},
        {[&] { calls.OpenGenericChest(Quad(1.5e30), 1, 2, {}, {}, 4, 3); },
            "&gold_per_second=1.5E%2B30&chest_type_id=1&game_instance_id=2&checksum=c6354c14a47af85e5501308ff1c8732d"
            "&count=3&current_chest_count=4&pack_id=-1&compress_play_history=1"},
        {[&] { calls.GetShop({}, "", "x", 2); },
            "&return_all_items_live=1&return_all_items_ever=0&prioritize_item_key=x"},
        {[&] { calls.PurchaseSeasonRewards(ids, {}); }, "&reward_ids=%5B3%2C4%5D"},
        {[&] { calls.PurchaseResetUpgrades({}, {}, 1.5e30, {}); },
            "&reset_upgrade_ids=%5B%5D&purchase_numbers=%5B%5D&price=1.5E%2B30"},
        {[&] { calls.MoveValdrunInstance(ids, 2, {}); }, "&hero_ids=3%2C4&new_instance_id=2"},
        {[&] { calls.TrialsOpenCampaign(1, true, 0, 0, false, {}); },
            "&difficulty_id=1&private=True&cost_choice=0&auto_start=False"},
        {[&] { calls.SaveFormation({}, formation, true); },
            "&formation_save_id=9&campaign_id=0&name=a%26b&favorite=0&formation=%5B1%2C-1%5D"
            "&familiars=%7B%22clicks%22%3A%5B2%5D%7D&specializations=%7B%227%22%3A%5B12%5D%7D&feats=%7B%7D"},
        {[&] { calls.DeleteTikkorLayoutSave(layout, {}); },
            "&save_id=5&core_id=-1&name=&grid=%5B%5B1%2C2%5D%2C%5B%5D%5D"},
        {[&] { calls.SaveTikkor(1, {}, 2, {{7, 12}}, 3, {}, 4, Json::Dictionary(), {}); },
            "&core_id=1&grid=%5B%5D&game_instance_id=2&formation_saves=%7B%227%22%3A12%7D&area_goal=3&buffs=%7B%7D"
            "&checkin_timestamp=4&properties=%7B%7D"},
        {[&] { calls.GetPlayHistory(2, {}, {}, false); }, "&page=2"},
        {[&] { calls.SendInstrumentationData(Json::Dictionary(), {}); }, "&data=%7B%7D in a form"},
    };
    for (const auto& [call, expected] : cases) {
        // The comparison follows without AwaitAnswers, so the script has to have run by the time
        // this returns.
        call();
        EXPECT_EQ(sent, expected);
    }
}

// Equality covers the parameters and not just the name of the call. Of the lamps 1, 1 and 2 the
// second is dropped together with its callback, so two answers come. After that lamp 1 can be
// bought again, which makes three.
TEST_F(Wire, DropsEqualCallsUntilTheFirstIsAnswered)
{
    int answers = 0;
    // Gives Bind an object for the callbacks to belong to, and lives until the test ends.
    const auto counter = New<base::Object>();
    const auto buy = [&](int lamp) {
        ServerCall("buylamp").With("lamp_id", lamp).NotTwice().Pays().Send(Bind(counter, [&answers] { ++answers; }));
    };
    buy(1);
    buy(1);
    buy(2);
    // The payment counts from Send until the answers are in, so this is asked before AwaitAnswers
    // and again after it.
    EXPECT_TRUE(ServerCall::IsPaymentUnderWay());
    tests::AwaitAnswers();
    EXPECT_FALSE(ServerCall::IsPaymentUnderWay());
    EXPECT_EQ(answers, 2);
    buy(1);
    tests::AwaitAnswers();
    EXPECT_EQ(answers, 3);
}

TEST_F(Wire, KeepsStrangersFromTheAccount)
{
    GameSettings::Instance().Hash = "secret";
    // Replaces the fixture's script, which cuts off the host and the name of the call; here the
    // address is needed from its beginning.
    platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
        sent = url;
        return platform::WebRequest::Answer{200, R"({"success":true})"};
    });
    calls.ChatServerStatus("chat.test:80", {});
    EXPECT_THAT(sent, testing::StartsWith("http://chat.test:80/?call=allserverstatus&hash="));
    EXPECT_THAT(sent, testing::Not(testing::HasSubstr("secret")));
    calls.GetBrwClientDetails({});
    EXPECT_THAT(sent, testing::Not(testing::HasSubstr("secret")));
}

// --- What comes back from a real server

struct RealServer : playserver::PlayServerTest {
    // The boxes and the address have to be in place before the first call. PlatformID is set for
    // Login, whose first call is made before a user id and a hash are known.
    RealServer()
    {
        engine::RequestBoxes::Install(boxes);
        engine::EngineSettings::Instance().WebRoot = base::Concat("http://127.0.0.1:", port, "/");
        GameSettings::Instance().PlatformID = "device";
    }
    // This body runs before the members and the base fixture are destroyed, so requests are
    // stopped while the boxes still exist.
    ~RealServer() override
    {
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    // The answer; "failed" or "nobody called" without one. Frames are as long as told.
    Json Ask(const std::function<void(RequestResponse)>& call, float frame = 0.001f)
    {
        // Keeps this text if the callback does not run, which tells silence from a failure
        // reported with an empty Json. The callback refers to this local, so AwaitAnswers has to
        // come before the return.
        Json answer = "nobody called";
        call(Bind(&calls, [&](const Json& given) { answer = given.IsNothing() ? Json("failed") : given; }));
        tests::AwaitAnswers(frame);
        return answer;
    }
    // The checksum is computed from the very text that is sent, so the document can be changed in
    // one place.
    Json Save(float frame = 0.001f)
    {
        const std::string document = R"({"options":{"a":1},"game_instances":[]})";
        return Ask(
            [&](RequestResponse done) {
                calls.SaveUserDetailsCall(document, GameSettings::Instance().SaveChecksum(document), done, false);
            },
            frame);
    }
    // The steps need each other's results. The first gives the user id and the hash, which go into
    // GameSettings before the session is asked for; the session gives the instance_key for the
    // third; the details give the instance id. Missing fields fall back to 0 or an empty text and
    // nothing is checked here, so a failed login shows up in the returned details or in later
    // calls.
    Json Login()
    {
        GameSettings& settings = GameSettings::Instance();
        const Json user = Ask([&](RequestResponse done) { calls.GetUserDetailsFromPlatformIDCall(done); });
        settings.UserID = user.Read("user_id"_sym, 0);
        settings.Hash = user.Read("hash"_sym, std::string());
        const Json session = Ask([&](RequestResponse done) { calls.InitializeMobileSessionCall(done); });
        const Json details = Ask([&](RequestResponse done) {
            calls.GetUserDetailsCall(done, session.Read("instance_key"_sym, std::int64_t(0)));
        })["details"_sym];
        settings.SetInstanceID(details.Read("instance_id"_sym, std::int64_t(0)));
        return details;
    }

    Ref<Boxes> boxes = New<Boxes>();
    ServerRequests& calls = ServerRequests::Instance();
};

TEST_F(RealServer, KeepsWhatWasSaved)
{
    EXPECT_TRUE(Login().Has("game_instances"_sym));
    EXPECT_EQ(Save().Read("success"_sym, false), true);
    // This second Login fetches the details anew, so the 1 has made the way to the server and
    // back.
    EXPECT_EQ(Login()["options"_sym].Read("a"_sym, 0), 1);
}

// Whatever happens to a save, its sender hears of it, and the next one arrives.
TEST_F(RealServer, TellsOfEverySaveThatFails)
{
    Login();
    // The web library itself sends once more when the line that it had open is cut.
    const struct {
        // Spliced as text into the object that Control gets, hence a list of JSON members without
        // braces.
        const char* plan;
        std::string_view shown;
        // Longer frames let the game's waiting times pass in fewer of them. The plans that need
        // several tries use 0.5 or 1 instead of a thousandth.
        float frame = 0.001f;
    } cases[] = {
        {R"("drop":true,"times":4)", "", 0.5f},
        {R"("hang":true,"times":3)", "", 1},
        {R"("raw":"<html>","times":3)", "<html> ", 0.5f},
        {R"("raw":"{\"success\":true,\"a\":","times":3)", R"({"success":true,"a": )", 0.5f},
        {R"("answer":{"success":false,"failure_reason":"no"})", "no "},
        {R"("answer":{"success":false,"error_code":5,"failure_reason":"Back soon"})", "Back soon [Ok] "},
        {R"("answer":{"success":true,"switch_play_server":"http://elsewhere.test/"})",
            "Unable to contact server. Check your internet connection and try again. "},
    };
    // A save is tried three times. Three hangs or unreadable answers therefore make it fail, while
    // dropping takes four, as the web library's own second try uses up one. A refusal with an
    // error_code comes in a box with a button, one without it as a plain error text.
    for (const auto& [plan, shown, frame] : cases) {
        Control("next", base::Concat(R"({"call":"saveuserdetails",)", plan, "}"));
        boxes->shown.clear();
        EXPECT_EQ(Save(frame), Json("failed")) << plan;
        EXPECT_EQ(boxes->shown, shown) << plan;
        // No fault is armed for this save, so it must find the plan used up. It also shows that a
        // failed save does not hold up the next one.
        EXPECT_EQ(Save().Read("success"_sym, false), true) << plan;
    }
    base::Log::TakeWarnings(
        {"server call saveuserdetails failed", "JSON RESPONSE ERROR", "not switched to another play server"});
    // These faults end before the tries do: two unreadable answers leave the third try to succeed,
    // and a delay of 200 ms is waited out.
    for (const char* plan : {R"("drop":true,"times":2)", R"("delay_ms":200)", R"("raw":"<html>","times":2)"}) {
        Control("next", base::Concat(R"({"call":"saveuserdetails",)", plan, "}"));
        EXPECT_EQ(Save(0.1f).Read("success"_sym, false), true) << plan;
    }
}

TEST_F(RealServer, ReportsErrorsWithoutThePlayer)
{
    Login();
    // Forgets what Login may have left, since the checks below demand that there is no text at
    // all.
    boxes->waits.clear();
    // Raised inside report, so each plan gets a text of its own. In the first round it goes from 0
    // to 1 and sends "failure 1", is set back to 0, and the second report sends "failure 1" again;
    // the next round sends "failure 2" twice.
    int number = 0;
    for (const char* plan : {R"("hang":true,"times":3)", R"("drop":true,"times":4)",
             R"("answer":{"success":false,"failure_reason":"Outdated instance id"})"}) {
        Control("next", base::Concat(R"({"call":"reportException",)", plan, "}"));
        const auto report = [&](RequestResponse done) {
            calls.ReportException("exception", base::Concat("failure ", ++number), done);
        };
        EXPECT_EQ(Ask(report, 1), Json("failed")) << plan;
        EXPECT_EQ(boxes->shown + boxes->waits, "") << plan;
        --number; // the same one can be sent at once
        EXPECT_EQ(Ask(report).Read("success"_sym, false), true) << plan;
    }
}

// Their callers take no other click until the answer comes.
TEST_F(RealServer, CallsBackAfterTheLastTimeoutWhereADialogWaits)
{
    Login();
    // The names are those the server knows, because Control has to recognise the call by them.
    // They can differ from the method's, as sendreferralemails does from SendReferral.
    const std::pair<const char*, std::function<void(RequestResponse)>> waiting[]{
        {"trialsrefreshdata", [&](RequestResponse done) { calls.TrialsRefreshData(done); }},
        {"trialsjoincampaign", [&](RequestResponse done) { calls.TrialsJoinCampaign("code", 0, done); }},
        {"trialskickplayer", [&](RequestResponse done) { calls.TrialsKickPlayer(1, done); }},
        {"trialsstartcampaign", [&](RequestResponse done) { calls.TrialsStartCampaign(1, done); }},
        {"getshop", [&](RequestResponse done) { calls.GetShop(done, {}, {}, 0); }},
        {"getcampaigndetails", [&](RequestResponse done) { calls.GetCampaignDetails(1, done, 0); }},
        {"getpatrondetails", [&](RequestResponse done) { calls.GetPatronDetails(done); }},
        {"sendreferralemails", [&](RequestResponse done) { calls.SendReferral(1, "a@b.de", "", done); }},
        {"accounttransferin", [&](RequestResponse done) { calls.AccountTransferIn("code", done); }},
        {"getusergameinstance", [&](RequestResponse done) { calls.GetUserGameInstanceDetailsCall(done, 1); }}};
    for (const auto& [name, call] : waiting) {
        // Put together, a plan reads {"call":"getshop","hang":true,"times":3}. Three hangs use up
        // the three tries; then the callback has to run, or the waiting dialog would stay stuck.
        Control("next", base::Concat(R"({"call":")", name, R"(","hang":true,"times":3})"));
        boxes->shown.clear();
        EXPECT_EQ(Ask(call, 1), Json("failed")) << name;
        EXPECT_THAT(boxes->shown, testing::EndsWith("You may continue by pressing Ok. [Ok] ")) << name;
    }

    // The season's dialog stays closed.
    Control("next", R"({"call":"getseasondetails","hang":true,"times":3})");
    // With true as its argument this call gives up without running the callback, so Ask returns
    // its starting text. With false, as in the next test, the callback does get the failure.
    EXPECT_EQ(Ask([&](RequestResponse done) { calls.GetSeasonDetails(done, true); }, 1), Json("nobody called"));

    // One box tells of all of them.
    boxes->shown.clear();
    // The box of the first failure now stays open, so the second failure must not add another. Six
    // hangs are two calls of three tries each.
    boxes->closes = false;
    Control("next", R"({"call":"getpatrondetails","hang":true,"times":6})");
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(Ask([&](RequestResponse done) { calls.GetPatronDetails(done); }, 1), Json("failed"));
    // The first and the last "[Ok]" are at the same place as long as there is no second one.
    EXPECT_EQ(boxes->shown.find("[Ok]"), boxes->shown.rfind("[Ok]")) << boxes->shown;
}

// Nothing keeps him from playing on meanwhile.
TEST_F(RealServer, AsksForNewsWithoutThePlayer)
{
    Login();
    boxes->waits.clear();
    // TrialsRefreshData, GetShop and GetSeasonDetails occur in the test above as well. Their last
    // argument makes the difference: with false, or with std::nullopt instead of 0 for GetShop,
    // they run beside the game and may not show anything when they time out.
    const std::pair<const char*, std::function<void(RequestResponse)>> unasked[]{
        {"getchallengesetdetails", [&](RequestResponse done) { calls.GetChallengeSetDetails(done); }},
        {"trialsrefreshdata", [&](RequestResponse done) { calls.TrialsRefreshData(done, false); }},
        {"getshop", [&](RequestResponse done) { calls.GetShop(done, {}, {}, std::nullopt); }},
        {"getPlayHistory", [&](RequestResponse done) { calls.GetPlayHistory(1, done, {}, false); }},
        {"claimallcollectionquestrewards", [&](RequestResponse done) { calls.ClaimAllCollectionQuestRewards(done); }},
        {"getunseenofflineprogress", [&](RequestResponse done) { calls.GetUnseenOfflineProgress(1, done); }},
        {"seenresetdetails", [&](RequestResponse done) { calls.SetResetDetailsSeen(done); }},
        {"gettimegatedetails", [&](RequestResponse done) { calls.GetTimeGateDetails(done); }},
        {"getlegendarydetails", [&](RequestResponse done) { calls.GetLegendaryDetails(done); }},
        {"getseasondetails", [&](RequestResponse done) { calls.GetSeasonDetails(done, false); }},
        {"getallformationsaves", [&](RequestResponse done) { calls.GetAllSaveFormations(done, false); }},
        {"getreferralstatus", [&](RequestResponse done) { calls.GetReferralStatus(done); }},
        {"useallinstancebuff", [&](RequestResponse done) { calls.UseAllInstanceBuff(1, 1, done, false); }},
        {"reportfamiliardebug", [&](RequestResponse done) { calls.ReportFamiliarDebug("log", done); }},
        {"trailssetlastsendingstoneseen", [&](RequestResponse done) { calls.TrialsSetLastSendingStoneSeen(1, done); }},
        {"setlastchangelogseen", [&](RequestResponse done) { calls.SetLastChangelogSeen(1, done); }}};
    for (const auto& [name, call] : unasked) {
        // Enough for both attempts below, at three tries each, so the second failure has to be as
        // silent as the first.
        Control("next", base::Concat(R"({"call":")", name, R"(","hang":true,"times":6})"));
        for (int attempt = 0; attempt < 2; ++attempt)
            EXPECT_EQ(Ask(call, 1), Json("failed")) << name;
        // Neither text is cleared between the calls, so something shown by one of them also fails
        // those after it.
        EXPECT_EQ(boxes->shown + boxes->waits, "") << name;
    }

    // A refusal with an error_code does open a box even for such a call, but just once: the first
    // box is closed at once, and the second refusal still adds nothing.
    Control("next",
        R"({"call":"getchallengesetdetails","answer":{"success":false,"error_code":5,"failure_reason":"Back soon"},"times":2})");
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(Ask([&](RequestResponse done) { calls.GetChallengeSetDetails(done); }), Json("failed"));
    EXPECT_EQ(boxes->shown, "Back soon [Ok] ");
}

// The first purchase was booked, and the player has given up asking for it. The server closed before he tried again.
TEST_F(RealServer, PaysOnceForWhatIsBoughtAgainAfterALostAnswer)
{
    MakeAccount(R"({"red_rubies": 5000})");
    // The address is a text made from the port, so it is made again after MakeAccount and before
    // Login sends its first call.
    engine::EngineSettings::Instance().WebRoot = base::Concat("http://127.0.0.1:", port, "/");
    Login();
    const auto buy = [&] { return Ask([&](RequestResponse done) { calls.BuySoftCurrencyChest(2, 1, done); }, 0.05f); };
    // Spoils the answers to all three tries of one purchase. The next buy is refused, and the one
    // after it gets chest_count 1, because it counts as the purchase already booked. The fourth is
    // a new one and gets 2.
    Control("next", R"({"call":"buysoftcurrencychest","cut":20,"times":3})");
    EXPECT_EQ(buy(), Json("failed"));
    Control(
        "next", R"({"call":"buysoftcurrencychest","answer":{"success":false,"error_code":5,"failure_reason":"soon"}})");
    EXPECT_EQ(buy(), Json("failed"));
    // The two run in this order, since a declarator is complete before the next one begins. The
    // counts 1 and 2 depend on it.
    const Json first = buy(), second = buy();
    EXPECT_EQ(first["chest_count"_sym], Json(1));
    EXPECT_EQ(second["chest_count"_sym], Json(2));

    // Both values are sent along, as gold_per_second and current_chest_count. They go from 100 and
    // 2 to 101 and 3 between the tries, and the repeated opening must still be answered with a
    // count of 1. A repetition can therefore not be recognised by comparing everything that is
    // sent.
    const auto open = [&](int earned, int held) { // which change while the player goes on
        return Ask([&](RequestResponse done) { calls.OpenGenericChest(earned, 2, 1, {}, done, held, 1); }, 0.05f);
    };
    Control("next", R"({"call":"openGenericChest","cut":20,"times":3})");
    EXPECT_EQ(open(100, 2), Json("failed"));
    EXPECT_EQ(open(101, 3)["actions"_sym].Items()[0]["count"_sym], Json(1));
    base::Log::TakeWarnings({"JSON RESPONSE ERROR"});
}

// The server does what it is asked for, and its answers get lost. The game must not go on as if nothing had happened.
TEST_F(RealServer, AsksWhatBecameOfTheSessionAndOfAdventures)
{
    Login();
    // These calls are not given up. Four faults are more than the three tries after which other
    // calls fail, and yet each has to end in success, with a waiting text that tells the player
    // what the game is waiting for.
    const std::pair<const char*, std::function<void(RequestResponse)>> awaited[]{
        {"initializemobilesession", [&](RequestResponse done) { calls.InitializeMobileSessionCall(done); }},
        {"getuserdetails", [&](RequestResponse done) { calls.GetUserDetailsCall(done, -2); }},
        {"softreset", [&](RequestResponse done) { calls.SoftReset(1, 0, done, false, false, true, false); }},
        {"setcurrentobjective", [&](RequestResponse done) { calls.SetCurrentObjective(1, 9001, 0, 0, done); }}};
    for (const auto& [name, call] : awaited)
        for (const char* fault : {R"("hang":true,"times":4)", R"("cut":20,"times":4)"}) {
            SCOPED_TRACE(base::Concat(name, " ", fault));
            Control("next", base::Concat(R"({"call":")", name, "\",", fault, "}"));
            // Cleared for each fault, so that the text found below belongs to this call.
            boxes->waits.clear();
            EXPECT_TRUE(Ask(call, 1).Read("success"_sym, false));
            EXPECT_THAT(boxes->waits, testing::HasSubstr("We are currently unable to reach Brindlewick servers."));
        }
}

}

}
