/*
 * Sends calls through the real request classes to a scripted web and checks what the caller is
 * told, what the player sees and what is sent. The fixture's script takes its replies from answers
 * and notes each request in sent; Catalogue parses the reply, the outcome is added to told, and
 * Boxes writes down the boxes instead of showing them. Run turns frames and delivers the worker's
 * results until the calls have ended. Settings, boxes, script and records are global, so the
 * fixture sets up anew what its tests rely on. The last tests check the hiding of secrets and the
 * record of recent calls.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_http_client.h"
#include "engine/network/request_records.h"
#include "engine/network/secrets.h"
#include "engine/network/server_requests_corvel_game_engine.h"
#include "platform/app/system.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"

#include <gmock/gmock.h>
#include <thread>

using namespace engine;
using base::Concat;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{

// Writes down what the player would see.
struct Boxes : RequestBoxes {
    std::vector<std::string> shown;
    // The latest message box. Tests play the player by calling its Pressed and Closed.
    Message message;
    // What the Cancel button would call. It stays empty until a box with that button has been
    // shown.
    Callback<void()> cancel;

    // The first callback given back changes the text of the box, the second takes it away; both
    // only add a line here.
    Waiting ShowWaiting(std::string_view text, float delay) override
    {
        shown.push_back(Concat("wait ", delay, " ", text));
        return {Bind(this, [this](std::string_view again) { shown.push_back(Concat("wait ", again)); }),
            Bind(this, [this] { shown.push_back("done"); })};
    }
    // Leaves the text callback empty, so a call that gets this box can't change its text and has
    // to ask for another one.
    Waiting ShowRetry(std::string_view text, Callback<void()> givenUp) override
    {
        cancel = givenUp;
        shown.push_back(Concat("wait ", text, " [Cancel]"));
        return {{}, Bind(this, [this] { shown.push_back("done"); })};
    }
    // The brackets hold the labels of the two buttons, so "[|Ok]" is a box with a close button
    // only.
    void ShowMessage(const Message& box) override
    {
        message = box;
        shown.push_back(Concat(box.Text, " [", box.OKText, "|", box.CloseText, "]"));
    }
    void CloseMessage() override { shown.push_back("close"); }
    void ShowError(std::string_view text, float) override { shown.push_back(std::string(text)); }
};

struct Catalogue : ServerRequestsBase {
    using ServerRequestsBase::nextSession;
    int expired = 0;
    // Counts the message instead of ending the game's session.
    void SendInstanceExpiredMessage() override { ++expired; }
};

struct Calls : testing::Test {
    Calls()
    {
        RequestBoxes::Install(boxes);
        EngineSettings::Instance().WebRoot = "https://play.test/";
        platform::WebRequest::SetScript([this](const std::string& url, const std::string& body) {
            // A GET call is noted as its address alone, a POST call as address, blank and body.
            sent.push_back(body.empty() ? url : url + " " + body);
            // Answers are used up in order, but the last one stays: {"cut"} means that the line is
            // dead for good. There must be at least one, or at(0) throws. The text is copied,
            // since the erase below would take it away.
            const std::string answer = answers.size() > 1 ? answers.front() : answers.at(0);
            if (answers.size() > 1)
                answers.erase(answers.begin());
            // A few words stand for troubles: "cut" for a broken line, "expired" for a certificate
            // that isn't accepted, "busy" for a 504 with a message. Any other text is the body of
            // a 200.
            if (answer == "cut")
                return platform::WebRequest::Answer{.error = "cut"};
            if (answer == "expired")
                return platform::WebRequest::Answer{.error = "certificate has expired", .distrusted = true};
            if (answer == "busy")
                return platform::WebRequest::Answer{504, R"({"message":"the server is busy"})"};
            return platform::WebRequest::Answer{200, answer};
        });
    }
    ~Calls() override
    {
        // The script refers to this fixture and must not outlive it.
        platform::WebRequest::SetScript({});
        platform::Worker::Stop();
    }

    static void Pass(float seconds) { EnterFrameManager::Instance().EnterFrame(0, seconds); }
    // A request counts as ended when its object is gone. One that a test still holds, or that
    // something fails to release, keeps this false.
    static bool AllEnded() { return base::Object::Count<JSONRequestBase>() == 0; }
    // Turns frames of 0.2 seconds until the condition holds, at most 5000 of them, which is 1000
    // seconds of game time; after that the test fails instead of hanging.
    static void Run(const std::function<bool()>& ended = AllEnded)
    {
        for (int i = 0; i < 5000 && !ended(); ++i) {
            platform::Worker::Deliver();
            Pass(0.2f);
            base::Object::Sweep();
            // The comparison gives 0 for the first 21 rounds and 1 afterwards, so short calls cost
            // no time and longer ones leave the worker thread some.
            std::this_thread::sleep_for(std::chrono::milliseconds(i > 20));
        }
        EXPECT_TRUE(ended());
    }
    // IsLastSave is no flag of its own: Start sets both IsAwaited and IsLastChance for it.
    enum class Kind { Plain, Pays, IsAwaited, IsLastChance, IsLastSave, IsUnasked };
    void Start(Kind kind = Kind::Plain)
    {
        const Ref<JSONRequestBase> request = New<JSONRequestHttpClient>();
        request->Pays = kind == Kind::Pays;
        request->IsAwaited = kind == Kind::IsAwaited || kind == Kind::IsLastSave;
        request->IsLastChance = kind == Kind::IsLastChance || kind == Kind::IsLastSave;
        request->IsUnasked = kind == Kind::IsUnasked;
        request->Variables["call"] = "ping";
        // Notes the outcome: "failed " when the answer is nothing, otherwise the number under "n",
        // or 0 if there is none.
        const RequestResponse done = Bind(catalogue, [this](const Json& answer) {
            told += answer.IsNothing() ? "failed " : Concat(answer.Read("n"_sym, 0), " ");
        });
        // The parsing goes through the fixture's catalogue, so that it can remember failures and
        // switch servers. The test keeps no reference to the request, which is what lets AllEnded
        // come true.
        request->MakeBuiltRequest(
            Bind(catalogue, [this, done](JSONRequestBase& r) { catalogue->ParseAndCallBack(r, done); }), "Wait!", 2);
    }
    // Makes a call that gets these answers, and returns what the caller is told.
    std::string Ask(std::vector<std::string> given, Kind kind = Kind::Plain)
    {
        answers = std::move(given);
        told.clear();
        sent.clear();
        boxes->shown.clear();
        Start(kind);
        Run();
        // Leaves only the boxes that the player has to answer or read; the signs of waiting are
        // checked by tests that call Start themselves.
        std::erase_if(boxes->shown, [](const std::string& line) { return line.starts_with("wait") || line == "done"; });
        return std::exchange(told, {});
    }

    Ref<Boxes> boxes = New<Boxes>();
    Ref<Catalogue> catalogue = New<Catalogue>();
    std::vector<std::string> answers{"{}"};
    std::vector<std::string> sent;
    // Outcomes are strung together, so a caller that is told twice shows up as a longer text.
    std::string told;
};

TEST_F(Calls, TravelAsTheServerReadsThem)
{
    // The defaults are added to what each call sends, after its own variables and the two numbers.
    EngineSettings::Instance().JSONDefaults.Add("network_id", "14");
    Ref<JSONRequestBase> get = New<JSONRequestHttpClient>(), post = New<JSONRequestHttpClient>();
    for (const auto& request : {get, post}) {
        request->Variables["call"] = "ping";
        request->Variables["a"] = "1 + 1";
    }
    post->Method = "POST";
    get->MakeBuiltRequest({}, {}, 0);
    post->MakeBuiltRequest({}, {}, 0);
    const auto id = std::stoll(get->Variables["request_id"]);
    const std::string all = Concat(
        "call=ping&a=1%20%2B%201&timestamp=", get->Variables["timestamp"], "&request_id=", id, "&network_id=14");
    // The POST call differs only in its number, which is one higher, as it was sent second.
    const std::string next = base::Replace(all, Concat(id), Concat(id + 1));
    EXPECT_THAT(sent,
        ElementsAre(
            Concat("https://play.test/post.php?", all, "&"), Concat("https://play.test/post.php?call=ping& ", next)));
    // These references would keep both requests alive, and Run would never see them end.
    get = post = nullptr;
    Run();
}

TEST_F(Calls, EndInWhatTheAnswerSays)
{
    // Longer than a box may show: the line break becomes a blank and the text ends after 200
    // signs, 7 of the beginning and 193 of the x, followed by dots. The remembered message keeps
    // it whole.
    const std::string webPage = "<html>\n" + std::string(3000, 'x');
    // For each answer: what the caller is told, the box, and the message the catalogue remembers.
    // An empty last field means that it isn't checked.
    struct {
        std::string answer, told, box, remembered;
    } const cases[] = {
        {R"({"success":true,"n":5})", "5 ", "", ""},
        {R"({"success":false,"failure_reason":"x"})", "failed ", "x", "Failure_Reason: x"},
        {R"({"success":"true"})", "failed ", "Success Not True", "Success Not True"},
        {R"({"success":false,"failure_reason":"  "})", "failed ", "  ", "Success Not True"},
        {R"([1])", "failed ", "[1]", "JSON RESPONSE ERROR [1]"},
        {R"(oh "hash":"abc")", "failed ", R"(oh "hash":"***")", R"(JSON RESPONSE ERROR oh "hash":"***")"},
        {webPage, "failed ", "<html> " + std::string(193, 'x') + "...", "JSON RESPONSE ERROR " + webPage},
        {R"({"success":false,"error_code":22,"failure_reason":"old"})", "", "old [|]", "Failure_Reason: old"},
        {R"({"success":false,"error_code":22,"failure_reason":"old"})", "failed ", "old", "old Error Code:22"},
    };
    // The rows share one catalogue and their order counts: the first answer with error code 22
    // opens a box and tells the caller nothing, while the same answer after it fails the call.
    for (const auto& [answer, gets, box, remembered] : cases) {
        EXPECT_EQ(Ask({answer}), gets) << answer;
        EXPECT_EQ(base::Join(boxes->shown, "; "), box) << answer;
        if (!remembered.empty()) {
            EXPECT_EQ(catalogue->SystemFailMessage(), remembered);
        }
    }
    EXPECT_EQ(base::Log::TakeWarnings().size(), 10u);

    const std::string expired = R"({"success":false,"failure_reason":"Outdated instance id"})";
    // Neither caller is told anything, and the two answers lead to a single message about the
    // expired session.
    EXPECT_EQ(Ask({expired}) + Ask({expired}), "");
    EXPECT_EQ(catalogue->expired, 1);
}

// A night of refused saves opens one box, and nobody has to start the game anew when the server is open again.
TEST_F(Calls, GoOnOnceTheServerIsOpenAgain)
{
    const std::string closed
        = R"({"success":false,"error_code":5,"failure_reason":"soon","ok_link":"https://s.test/","ok_button":"S"})";
    const std::string open = R"({"success":true,"n":5})";
    // A call the player hasn't asked for, such as a save in the background.
    const auto save = [&] { return Ask({closed}, Kind::IsUnasked); };
    EXPECT_EQ(save(), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre("soon [|S]"));
    // The label of the server stands on the close button, so pressing it comes as false, and it
    // opens the link.
    boxes->message.Pressed(false);
    EXPECT_EQ(platform::System::LastOpenedUrl(), "https://s.test/");
    EXPECT_EQ(save(), "failed ");
    boxes->message.Closed();
    // Closing the box alone doesn't let the next unasked save open it again; only a call the
    // player has asked for does, or a server that was open in between.
    EXPECT_EQ(save(), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre());
    EXPECT_EQ(Ask({closed}), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre("soon [|S]")) << "the player has asked for something";
    boxes->message.Closed();
    // A success in between ends the closed state, so the next refusal counts as news even for an
    // unasked save.
    EXPECT_EQ(Ask({open}), "5 ");
    EXPECT_EQ(save(), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre("soon [|S]")) << "closed once more";

    boxes->message.Closed();
    // Without a reason from the server the game's own text and button are used.
    EXPECT_EQ(Ask({R"({"success":false,"error_code":6})"}), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre("Game server has been updated. Please update your version. [|Ok]"));

    // The game couldn't go on without what the last save holds.
    boxes->message.Closed();
    answers = {closed, closed, open};
    boxes->shown.clear();
    Start(Kind::IsLastSave);
    // Each time the box is closed the save is sent again, and its caller hears nothing until the
    // server has taken it.
    for (const std::size_t times : {1, 2}) {
        Run([&] { return std::ranges::count(boxes->shown, "soon [|S]") == std::ptrdiff_t(times); });
        EXPECT_EQ(told, "");
        boxes->message.Closed();
    }
    Run();
    EXPECT_EQ(told, "5 ");
}

TEST_F(Calls, AreSentThreeTimesWhenNothingComes)
{
    // Only Pass is used here and not Run, so the worker's results aren't delivered and the call
    // has to give up by the clock.
    Start();
    Pass(0);
    // The patience for each attempt grows. When it is over, a new attempt goes out within a tenth
    // of a second, except after the third.
    for (const float seconds : {15, 30, 60}) {
        EXPECT_EQ(told, "");
        Pass(seconds);
        const std::size_t before = sent.size();
        Pass(0.1f);
        // The comparison adds 1 for the first two waits and 0 for the last, after which the caller
        // is told of the failure.
        EXPECT_EQ(sent.size(), before + (seconds < 60));
        Pass(0);
    }
    EXPECT_EQ(told, "failed ");
    EXPECT_THAT(boxes->shown,
        ElementsAre("wait 2 Wait!", "done", "wait Retrying Request [Cancel]", "done", "wait Retrying Request [Cancel]",
            "done", ServerRequestsBase::FailedToConnectMessage + " [|Ok]"));

    // The box is shown once, and again after the player has closed it.
    EXPECT_EQ(Ask({"cut"}), "failed ");
    EXPECT_EQ(sent.size(), 3u);
    // The box of the call before is still open, so this failure adds no second one.
    EXPECT_EQ(boxes->shown.size(), 0u);
    boxes->message.Closed();
    EXPECT_EQ(Ask({"cut", "cut", R"({"success":true,"n":1})"}), "1 ");
    // When the other side can't be trusted, the message of the network is added to the text; a
    // busy server gets the plain one.
    EXPECT_EQ(Ask({"expired"}), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre(HasSubstr("try again.\ncertificate has expired [|Ok]")));
    boxes->message.Closed();
    EXPECT_EQ(Ask({"busy"}), "failed ");
    EXPECT_THAT(boxes->shown, ElementsAre(ServerRequestsBase::FailedToConnectMessage + " [|Ok]"));
    // A body that is no Json doesn't end the call at once: the third attempt still brings the
    // answer.
    EXPECT_EQ(Ask({"Bad Request", "Bad Request", R"({"success":true,"n":2})"}), "2 ");
}

// He may click in any frame after the first attempt has failed: the call is silent, between two attempts, or its answer
// is just being read.
TEST_F(Calls, EndWhenThePlayerWaitsNoLonger)
{
    // Moves the click on by one frame in each round, so that it falls into every state the call
    // passes through in its first frames.
    for (int frames = 0; frames < 12; ++frames) {
        SCOPED_TRACE(frames);
        answers = {"cut", "<html>", R"({"success":true,"n":9})"};
        boxes->cancel = {};
        told.clear();
        sent.clear();
        Start();
        // The callback exists once the box with Cancel has been shown, that is after the first
        // attempt has failed.
        Run([this] { return bool(boxes->cancel); });
        // The condition is false when first asked and true from then on, so Run turns exactly one
        // frame.
        for (int i = 0; i < frames && told.empty(); ++i)
            Run([once = false]() mutable { return std::exchange(once, true); });
        // From the click on nothing more may be sent, even if a pause between two attempts is
        // running.
        const std::size_t attempts = sent.size();
        if (told.empty())
            boxes->cancel();
        Run();
        EXPECT_EQ(sent.size(), attempts);
        // An answer that was already being read may still win, but the caller must be told exactly
        // one outcome.
        EXPECT_THAT(told, testing::AnyOf("failed ", "9 ")) << "once";
    }
    base::Log::TakeWarnings({"JSON RESPONSE ERROR", "server call ping failed"});
}

TEST_F(Calls, GiveTheServerAndTheNetworkTimeToComeBackForTheLastSave)
{
    for (const char* const answer : {"busy", "cut"}) {
        answers = {answer, answer, R"({"success":true,"n":8})"};
        float seconds = 0;
        Start(Kind::IsLastChance);
        // Run asks its condition about once a frame, and each frame is 0.2 seconds long, so this
        // adds up the game time the call takes.
        Run([&] {
            seconds += 0.2f;
            return AllEnded();
        });
        EXPECT_EQ(std::exchange(told, {}), "8 ");
        // Two failures must cost more than 14 seconds of pauses; attempts in quick succession
        // would all meet the same trouble.
        EXPECT_GT(seconds, 14) << answer;
        // No box with Cancel was shown, so the player can't give up the last save by a click.
        EXPECT_FALSE(boxes->cancel) << answer;
    }
}

TEST_F(Calls, FollowTheServerToAnotherOneThatCanBeTrusted)
{
    const std::string to = R"({"success":true,"switch_play_server":"https://other.test/"})";
    // The first answer only names another server. The same call is sent again there, and the
    // caller hears only the second answer.
    EXPECT_EQ(Ask({to, R"({"success":true,"n":3})"}), "3 ");
    EXPECT_EQ(EngineSettings::Instance().WebRoot, "https://other.test/");
    EXPECT_THAT(
        sent, ElementsAre(HasSubstr("https://play.test/"), HasSubstr("https://other.test/post.php?call=ping&")));
    // The answer names a server each time, so following it has to have a limit: the call fails
    // after four sendings.
    EXPECT_EQ(Ask({to}), "failed ") << "it would go on for ever";
    EXPECT_EQ(sent.size(), 4u);
    // An address without https is refused, the call fails and the server in use stays the same.
    EXPECT_EQ(Ask({R"({"success":true,"switch_play_server":"http://else.test/"})"}), "failed ");
    EXPECT_EQ(EngineSettings::Instance().WebRoot, "https://other.test/");
    base::Log::TakeWarnings({"not switched to another play server", "server call ping failed"});
}

TEST_F(Calls, CanBeSentAgainWhileTheGameLoads)
{
    // With this set, a call that has failed three times opens its box and waits. Closing the box
    // sends it again, where otherwise the caller would already have been told of the failure.
    catalogue->AllowRetryOnInternetIssues = true;
    answers = {"cut", "cut", "cut", R"({"success":true,"n":4})"};
    Start();
    Run([this] { return !boxes->message.Text.empty(); });
    EXPECT_EQ(told, "");
    boxes->message.Closed();
    Run();
    EXPECT_EQ(told, "4 ");
}

// The server may have taken the payment of a call whose answers got lost. It knows the call by its number. Without an
// answer, or with one that doesn't tell, the account must be read anew.
TEST_F(Calls, ThatPayAreAskedForAgain)
{
    const std::string paid = R"({"success":true,"n":5})", refused = R"({"success":false,"failure_reason":"owned"})",
                      closed = R"({"success":false,"error_code":5,"failure_reason":"soon"})";
    // The fault comes three times, then the answer. "asks" is the player's choice in the box, and
    // "unclear" counts how often the account is reported as possibly different.
    const struct {
        std::string fault, answer;
        bool asks;
        std::string told;
        int unclear = 0;
    } cases[] = {
        {"cut", paid, true, "5 "},
        {"cut", paid, false, "failed ", 1},
        {"busy", paid, true, "5 "},
        {"<html>", paid, true, "5 "},
        {"<html>", paid, false, "failed ", 1},
        {"cut", refused, true, "failed ", 1},
        {"cut", closed, true, "failed ", 1},
    };
    int timesUnclear = 0;
    RequestRecords::Instance().AccountMayDiffer = Bind(catalogue, [&] { ++timesUnclear; });
    // A refusal or a closed server after lost answers counts as unclear too: it doesn't tell
    // whether an earlier attempt was paid for. Only a success settles it.
    for (const auto& [fault, answer, asks, expected, unclear] : cases) {
        SCOPED_TRACE(fault + answer);
        answers = {fault, fault, fault, answer};
        boxes->message = {};
        Start(Kind::Pays);
        Run([this] { return !boxes->message.Text.empty(); });
        EXPECT_EQ(told, "");
        // The number and all that follows it in the last attempt. Finding the same piece in the
        // final one shows that the call was repeated under its old number.
        const std::string number = sent.back().substr(sent.back().find("&request_id="));
        // As in the game, the choice comes first and the closing of the box after it.
        boxes->message.Pressed(asks);
        boxes->message.Closed();
        Run();
        EXPECT_EQ(std::exchange(told, {}), expected);
        EXPECT_EQ(std::exchange(timesUnclear, 0), unclear);
        EXPECT_THAT(sent.back(), HasSubstr(number));
    }
    base::Log::TakeWarnings({"JSON RESPONSE ERROR", "server call ping failed"});
}

// While the line is dead a box without a button stands in the way. It goes by itself.
TEST_F(Calls, ThatNobodyCanPlayOnWithoutAreAskedForUntilTheirAnswerComes)
{
    // Three failures bring up the box, but the call goes on by itself through another cut and an
    // unreadable page to the sixth attempt.
    answers = {"cut", "cut", "cut", "cut", "<html>", R"({"success":true,"n":6})"};
    Start(Kind::IsAwaited);
    Run();
    EXPECT_EQ(told, "6 ");
    EXPECT_EQ(sent.size(), 6u);
    // The waiting box changes its text and has no Cancel, as this call can't be given up.
    EXPECT_THAT(boxes->shown,
        ElementsAre("wait 2 Wait!", "wait Retrying Request", "wait Retrying Request", "done",
            HasSubstr("unable to reach"), "done"));

    // The line breaks again after the server has named another one.
    boxes->shown.clear();
    // Three cuts open the box, the switch to another server closes it, and the cut there opens it
    // a second time before the answer closes it for good.
    answers = {"cut", "cut", "cut", R"({"success":true,"switch_play_server":"https://other.test/"})", "cut",
        R"({"success":true,"n":7})"};
    told.clear();
    Start(Kind::IsAwaited);
    Run();
    EXPECT_EQ(told, "7 ");
    EXPECT_THAT(boxes->shown,
        ElementsAre("wait 2 Wait!", "wait Retrying Request", "wait Retrying Request", "done",
            HasSubstr("unable to reach"), "done", HasSubstr("unable to reach"), "done"));
}

TEST_F(Calls, OfAnEarlierSessionFailWithoutEndingTheGame)
{
    // A reference to the default itself, so that assigning to it changes the session that later
    // calls name.
    std::string& instance = EngineSettings::Instance().JSONDefaults["instance_id"];
    instance = "7";
    answers = {R"({"success":false,"failure_reason":"Outdated instance id"})"};
    Start();
    // The call went out with 7, and 8 is current when the refusal arrives. It concerns the old
    // session, so the call just fails and the running one isn't reported as expired.
    instance = "8"; // the game has read the account anew meanwhile
    Run();
    EXPECT_EQ(told, "failed ");
    EXPECT_EQ(catalogue->expired, 0);
    Ref<JSONRequestBase> reading = New<JSONRequestHttpClient>(); // a session whose answer is still being read
    // While the request for a new session exists, a refusal of the old one is no news either.
    catalogue->nextSession = reading;
    told.clear();
    Start();
    // AllEnded can't be waited for, as the test itself holds a request in "reading".
    Run([this] { return !told.empty(); });
    EXPECT_EQ(told, "failed ");
    EXPECT_EQ(catalogue->expired, 0);
    // The catalogue doesn't keep this request alive, so it is gone now and the same refusal counts
    // as an expired session again.
    reading = nullptr;
    EXPECT_EQ(Ask({answers}), "");
    EXPECT_EQ(catalogue->expired, 1);
}

TEST_F(Calls, FindThePlayServerAtTheFallback)
{
    auto& start = ServerRequestsCorvelGameEngine::Instance();
    const auto select = [&] {
        start.SelectPlayServerForDefinitions(Bind(catalogue, [this] { told += "found"; }), "https://fallback.test/");
        Run();
    };
    // The usual server can't be reached, the fallback names no play server, and only the third
    // question, with use_fallback=true, brings one. Each step costs a single attempt.
    answers
        = {"cut", R"({"success":true,"play_server":""})", R"({"success":true,"play_server":"https://there.test/"})"};
    select();
    EXPECT_EQ(told, "found");
    EXPECT_EQ(EngineSettings::Instance().WebRoot, "https://there.test/");
    EXPECT_THAT(sent,
        ElementsAre(
            HasSubstr("https://play.test/"), HasSubstr("https://fallback.test/"), HasSubstr("use_fallback=true")));
    // Nobody answers now. After four questions a box appears, and closing it starts the search
    // anew.
    answers = {"cut"};
    sent.clear();
    select();
    EXPECT_EQ(sent.size(), 4u);
    EXPECT_EQ(boxes->message.CloseText, "Will Do");
    answers = {R"({"success":true,"play_server":"https://back.test/"})"};
    boxes->message.Closed();
    Run();
    // The text was not cleared in between: one "found" from each search, so neither callback ran
    // twice.
    EXPECT_EQ(told, "foundfound");
}

TEST_F(Calls, AskForDefinitionsByTheirChecksums)
{
    answers = {R"({"success":true})"};
    // The sums travel as one text of name:sum pairs joined by commas, which the address encoding
    // turns into %3A and %2C. A negative sum keeps its sign.
    const Dictionary<std::string, std::int64_t> sums{{"hero_defines", 5}, {"loot_defines", -7}};
    ServerRequestsCorvelGameEngine::Instance().GetDefinitionsCall(
        {}, "", {{"challenge_sets_no_deltas", "1"}}, {}, &sums);
    EXPECT_THAT(sent,
        ElementsAre(HasSubstr("post.php?call=getDefinitions& call=getDefinitions&language_id=1&"
                              "supports_chunked_defs=1&challenge_sets_no_deltas=1&"
                              "table_checksums=hero_defines%3A5%2Cloot_defines%3A-7&timestamp=")));
    // Lets the call end, so that no request is left for the next test to count.
    Run();
}

TEST(Secrets, AreNeverShown)
{
    // The value is replaced and its surroundings are kept, in addresses as well as in Json, even
    // Json written inside a Json text with its quotes escaped. An encoded & or an escaped quote
    // belongs to the value and mustn't end it early. "checksum" is no secret and stays readable.
    struct {
        std::string_view text, shown;
    } const cases[] = {
        {"https://a.test/post.php?call=x&hash=12ab&user_id=3&", "https://a.test/post.php?call=x&hash=***&user_id=3&"},
        {"?password=a%26b", "?password=***"},
        {R"({"user_id": 3, "hash" : "a, \"b\"", "checksum": 4})", R"({"user_id": 3, "hash" : "***", "checksum": 4})"},
        {R"("{\"hash\":\"ab\",\"x\":1}")", R"("{\"hash\":\"***\",\"x\":1}")"},
        {"hash=", "hash=***"},
        {"nothing: here = 1", "nothing: here = 1"},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(WithoutSecrets(text), shown);
}

TEST(RequestRecords, KeepTheLastTenCalls)
{
    auto& records = RequestRecords::Instance();
    // One call more than is kept, so the record with n=0 has to fall out and n=1 comes first.
    for (int i = 0; i < 11; ++i)
        records.RecordAjaxCall(Concat("?hash=a&n=", i));
    EXPECT_EQ(records.Last10Calls().size(), 10u);
    // The hash is hidden already when the call is recorded, so the list can be shown as it is.
    EXPECT_EQ(records.Last10Calls().front(), "?hash=***&n=1");
    const std::int32_t first = records.GetIncrementingID();
    EXPECT_EQ(records.GetIncrementingID(), first + 1);
    // The second stamp, 4000 higher, must not move the time: the calculated one still starts from
    // the first.
    records.SetTimeStamp(1000);
    records.SetTimeStamp(5000);
    EXPECT_EQ(records.CalculateTimeStamp(), 1000);
}

}
