/*
 * Talks to the server over bare sockets as well as through the client, to send what a proper
 * client wouldn't: odd paths, broken headers, huge or unfinished requests and extreme numbers.
 * Connect opens a line, Raw sends a request on it and Rest collects the answer until the server
 * closes. Tests that keep many lines open ask a normal question meanwhile and then check that the
 * last line is still waiting. Others walk through the table of calls and expect an answer from
 * each.
 */
#include "base/log.h"
#include "base/text.h"
#include "playserver/calls.h"
#include "playserver/http_server.h"
#include "tests/playserver/client.h"

#include <sys/socket.h>
#include <thread>

namespace playserver
{

class Wire : public PlayServerTest
{
protected:
    // The caller owns the returned line and has to close it, which Rest does by itself.
    int Connect()
    {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        const timeval patience = {120, 0}; // a busy machine needs time
        setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        return line;
    }
    // Ends when the server closes the line, or after the 120 seconds set in Connect. Requests
    // should therefore ask for Connection: close, or the test waits for the server to give up on
    // the line.
    std::string Rest(int line)
    {
        std::string answer;
        char room[4096];
        for (ssize_t count; (count = recv(line, room, sizeof room, 0)) > 0;)
            answer.append(room, static_cast<std::size_t>(count));
        close(line);
        return answer;
    }
    // Whether the server has neither answered nor closed the line yet.
    static bool IsOpenAndSilent(int line)
    {
        char first;
        return recv(line, &first, 1, MSG_DONTWAIT) < 0 && errno == EAGAIN;
    }
    // Byte for byte, where a client library would tidy up.
    std::string Raw(const std::string& request)
    {
        const int line = Connect();
        // MSG_NOSIGNAL turns a line that the server has already closed into an error; otherwise
        // SIGPIPE could end the whole test program.
        EXPECT_EQ(send(line, request.data(), request.size(), MSG_NOSIGNAL), static_cast<ssize_t>(request.size()));
        return Rest(line);
    }
    std::string Get(const std::string& target, const std::string& host = "127.0.0.1")
    {
        return Raw("GET " + target + " HTTP/1.1\r\nHost: " + host + "\r\nConnection: close\r\n\r\n");
    }
};

TEST_F(Wire, ServesPicturesAndNothingElse)
{
    // The doubled slash and the query don't matter: the file is still found.
    EXPECT_NE(Get("/mobile_assets/Heroes//hedda?v=1").find("\r\n\r\na door"), std::string::npos);
    std::filesystem::create_symlink(folder / "content/secret", folder / "content/mobile_assets/link");
    // Ways out of the folder: dots, plain and encoded, encoded slashes and backslashes, an
    // absolute path and a link. The name with %00 mustn't be cut down to hedda, which exists.
    const char* table[]
        = {"/mobile_assets/Heroes/nobody", "/mobile_assets/Heroes", "/mobile_assets/", "/mobile_assets/../secret",
            "/mobile_assets/%2e%2e/secret", "/mobile_assets/..%2Fsecret", "/mobile_assets/Heroes/..%5C..%5Csecret",
            "/mobile_assets//etc/passwd", "/mobile_assets/link", "/mobile_assets/Heroes/hedda%00", "/secret"};
    for (const char* target : table) {
        const std::string answer = Get(target);
        EXPECT_TRUE(answer.starts_with("HTTP/1.1 404")) << target << ": " << answer;
        EXPECT_TRUE(answer.ends_with("\r\n\r\n")) << target << " has a body"; // a client would take it for the file
    }
}

TEST_F(Wire, RefusesWhoIsNotMeant)
{
    // The name in the Host field decides, although the request comes from the same machine.
    EXPECT_TRUE(Get("/post.php?call=getPlayServerForDefinitions&", "evil.example").starts_with("HTTP/1.1 403"));
    const std::string answer = Get("/post.php?call=getPlayServerForDefinitions&", "localhost:" + std::to_string(port));
    EXPECT_TRUE(answer.starts_with("HTTP/1.1 200"));
    // Without such a header, browsers don't let pages of other origins read the answer.
    EXPECT_EQ(answer.find("Access-Control"), std::string::npos);
    EXPECT_TRUE(Get("/__test/log").starts_with("HTTP/1.1 404")); // without the token
}

TEST_F(Wire, SurvivesWhatIsNoCall)
{
    Client game(port);
    EXPECT_EQ(game.Ask("dance")["failure_reason"_sym], Json("Call not served: dance"));
    EXPECT_FALSE(IsAccepted(game.Ask("")));
    // The long user_id doesn't fit into 64 bits, and the percent signs lack their digits. Each
    // must still get a proper refusal.
    for (const char* target : {"/post.php", "/post.php?", "/post.php?&&=&=x&call", "/post.php?call=%",
             "/post.php?call=%zz%4", "/post.php?call=softreset&user_id=99999999999999999999&hash=%00"})
        EXPECT_NE(Get(target).find("\"success\":false"), std::string::npos) << target;
    // The answers to these three don't matter: one promises far more than it sends, one a negative
    // length, and one is no HTTP at all. What counts is that the server still serves the game
    // below.
    Raw("POST /post.php HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 99999999999\r\nConnection: close\r\n\r\ncall=x");
    Raw("POST /post.php HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: -5\r\nConnection: close\r\n\r\ncall=x");
    Raw(std::string(1000, '\0') + "\r\n\r\n");
    // Names of calls are found in capitals, too.
    EXPECT_TRUE(IsAccepted(game.Ask("GETPLAYSERVERFORDEFINITIONS")));
}

TEST_F(Wire, KeepsWebPagesOut)
{
    const std::string call
        = "POST /post.php HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\nContent-Length: 32\r\n";
    // Starts with the empty line that ends the header, so a further field fits between call and
    // body. Content-Length counts only the 32 letters after it.
    const std::string body = "\r\ncall=getPlayServerForDefinitions";
    // The same request without a mark passes, so the refusals below are due to the marks alone.
    EXPECT_TRUE(Raw(call + body).starts_with("HTTP/1.1 200"));
    for (const std::string mark : {"Origin: http://page.example\r\n", "Origin: null\r\n",
             "Sec-Fetch-Site: cross-site\r\n", "Referer: http://page.example/\r\n"})
        EXPECT_TRUE(Raw(call + mark + body).starts_with("HTTP/1.1 403")) << mark;
}

TEST_F(Wire, LimitsWhatOneRequestCosts)
{
    std::string ranges = "0-";
    for (int i = 0; i < 2600; ++i)
        ranges += ",0-";
    // 2,601 times the whole file is asked for, and it comes once and plain. An answer in parts
    // would end with a boundary instead.
    EXPECT_TRUE(Raw("GET /mobile_assets/Heroes/hedda HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\nRange: bytes="
        + ranges + "\r\n\r\n")
            .ends_with("\r\n\r\na door"));

    std::string fields;
    for (int i = 0; i < 300'000; ++i)
        fields += "&field" + std::to_string(i) + "=1";
    Client game(port);
    EXPECT_EQ(game.http.Post("/post.php", fields, "application/x-www-form-urlencoded")->status, 400);

    const Json answer = game.Tell(std::string(100, 'x'), {{"call", std::string(1 << 20, 'x') + "\n"}});
    // Refusals repeat the name of the call, so a name of a megabyte must not come back in full.
    EXPECT_LT(answer.Write().size(), 200u);

    // Lists travel in the address.
    EXPECT_TRUE(IsAccepted(game.Ask("getPlayServerForDefinitions", {{"list", std::string(60'000, '1')}})));
    EXPECT_TRUE(Get("/post.php?call=" + std::string(100'000, 'x')).starts_with("HTTP/1.1 431"));
}

TEST_F(Wire, SlowLinesKeepNobodyWaiting)
{
    std::vector<int> lines;
    // Each line sends the beginning of a request and never its end. A server that gave each of
    // them a thread of a small pool would have none left for the game.
    for (int i = 0; i < 400; ++i) {
        lines.push_back(Connect());
        send(lines.back(), "GET /post", 9, MSG_NOSIGNAL);
    }
    Client game(port);
    EXPECT_TRUE(IsAccepted(game.Ask("getPlayServerForDefinitions")));
    // If the server had cut the lines first, recv would return 0 here and the check would fail.
    EXPECT_TRUE(IsOpenAndSilent(lines.back())) << "the game waited until the slow lines were cut";
    for (const int line : lines)
        close(line);
}

TEST_F(Wire, PasswordsKeepNobodyWaiting)
{
    Client game(port);
    const std::string login = "call=loginbrwgamesuser&password=guess&email=wren@lamps.example";
    const std::string request = base::Concat(
        "POST /post.php HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: ", login.size(), "\r\n\r\n", login);
    std::vector<int> lines;
    // All of these are complete requests, so each costs the server the check of a password. The
    // game's question comes after them and must be answered before the last of them.
    for (int i = 0; i < 60; ++i) {
        lines.push_back(Connect());
        send(lines.back(), request.data(), request.size(), MSG_NOSIGNAL);
    }
    EXPECT_TRUE(IsAccepted(game.Ask("getPlayServerForDefinitions")));
    EXPECT_TRUE(IsOpenAndSilent(lines.back())) << "the game waited until all passwords were checked";
    for (const int line : lines)
        close(line);
}

TEST(SlowWork, ThatFailsIsAnsweredAndEndsNothing)
{
    HttpServer server([](const HttpRequest& request) {
        // Work is done apart from the handler and returns a function that gives the answer. The
        // return type is spelled out because a body that only throws would make it void.
        HttpAnswer answer{200};
        if (request.path == "/slow")
            answer.work = []() -> std::function<HttpAnswer()> { throw std::bad_alloc(); };
        return answer;
    });
    // Port 0 lets the system choose a free one, which Open returns.
    httplib::Client http("127.0.0.1", server.Open(0));
    std::thread thread([&server] { server.Run(); });
    const httplib::Result failed = http.Get("/slow"), next = http.Get("/");
    server.Stop();
    thread.join();
    // Checked only after the join: a failed ASSERT leaves the test, and destroying a thread that
    // can still be joined ends the program.
    ASSERT_TRUE(failed && next);
    EXPECT_EQ(failed->status, 500);
    EXPECT_EQ(next->status, 200);
    // The failure leaves exactly one warning, and taking it keeps it out of later checks.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(Wire, LetsOnlyGamesWithItsTokenIn)
{
    Settings with = settings;
    with.token = "lantern";
    Restart(with);
    Client game(port);
    // Counts how many of the two ways in are open, by platform id and by password: 0 means both
    // are shut, 2 that both let the game in.
    const auto enter = [&](const char* token) {
        return IsAccepted(
                   game.Ask("getuserdetailsfromplatformid", {{"platform_user_id", "x"}, {"server_token", token}}))
            + game.Tell("loginbrwgamesuser",
                      {{"email", "wren@lamps.example"}, {"password", "oil"}, {"server_token", token}})
                  .Read("okay"_sym, false);
    };
    EXPECT_EQ(enter(""), 0);
    EXPECT_EQ(enter("lamp"), 0);
    EXPECT_EQ(enter("lantern"), 2);
    const Json login = game.Tell(
        "loginbrwgamesuser", {{"email", "wren@lamps.example"}, {"password", "oil"}, {"server_token", "lantern"}});
    // From here on the client has the id and the key of the account, so the next call needs no
    // token.
    game.userId = login.Read("user_id"_sym, std::string());
    game.hash = login.Read("hash"_sym, std::string());
    EXPECT_TRUE(IsAccepted(game.Ask("getuserdetailsfromplatformid"))); // a key does, too
}

TEST_F(Wire, AnswersRequestsThatComeTogetherOrInPieces)
{
    const std::string one = "GET /mobile_assets/Heroes/hedda HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n";
    const std::string last = "GET /nothing HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n\r\n";
    const std::string answer = Raw(one + one + last);
    const std::size_t first = answer.find("a door");
    // Searching behind the first picture proves that there are two, and that the 404 follows the
    // second at once, so the answers come in the order of the requests.
    EXPECT_NE(answer.find("a doorHTTP/1.1 404", first + 1), std::string::npos) << answer;

    const int line = Connect();
    for (const char letter : last) {
        send(line, &letter, 1, MSG_NOSIGNAL);
        // The pause makes it likely that the server reads the request in many pieces.
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_TRUE(Rest(line).starts_with("HTTP/1.1 404"));
}

TEST_F(Wire, CountsWithAnyNumber)
{
    Client game(port);
    game.Play();
    // The ends of the 64-bit range: adding one to the first or negating the second overflows.
    for (const std::string number : {"9223372036854775807", "-9223372036854775808"}) {
        Parameters parameters = {{"game_instance_id", "1"}};
        for (const char* name : {"page", "count", "hero_id", "buff_id", "patron_id", "reward_id", "slot_id", "save_id",
                 "purchase_count", "token_count", "reset_currency_id", "player_index", "campaign_id", "area_id"})
            parameters.emplace(name, number);
        for (const Call& call : AllCalls())
            if (call.needs == Needs::Player) {
                // Whether the call succeeds doesn't matter, only that it is answered.
                EXPECT_TRUE(game.Ask(std::string(call.name), parameters).Has("success"_sym)) << call.name;
            }
        const std::string save = base::Concat("{\"heroes\":[{\"hero_id\":", number,
            "}],\"game_instances\":[{\"game_instance_id\":1,\"highest_area\":", number,
            ",\"offline_progress_details\":{\"idled_seconds\":", number, ",\"offline_time_simulated\":", number,
            "}}],\"stats\":{\"highest_area_completed_ever_c1\":", number, "}}");
        for (int i = 0; i < 2; ++i) { // the second is added to the first
            EXPECT_TRUE(IsAccepted(game.Save(save))) << save;
        }
    }
}

// Every name in the table answers: nobody without a key, and whoever has one but asks nonsense.
TEST_F(Wire, EveryCallCanBeAskedNonsense)
{
    Client game(port), stranger(port);
    game.Play();
    for (const Call& call : AllCalls()) {
        const std::string name(call.name);
        // FindCall returns one entry per name, so of two entries with the same name one would not
        // find itself.
        EXPECT_EQ(FindCall(name), &call) << name << " stands there twice";
        ASSERT_TRUE(call.handler) << name << " isn't served";
        // Relies on the order of Needs: whatever comes before Account is open to all, and the rest
        // must refuse the stranger, who has never played.
        EXPECT_TRUE(call.needs < Needs::Account || !IsAccepted(stranger.Ask(name))) << name;
        const Json answer
            = game.Ask(name, {{"game_instance_id", "nonsense"}, {"adventure_id", "-1"}, {"instance_key", "x"}});
        EXPECT_TRUE(answer.Has("success"_sym)) << name;
        EXPECT_NE(answer["failure_reason"_sym], Json("The server made a mistake")) << name;
    }
    // After all that nonsense the same player is still served.
    EXPECT_TRUE(IsAccepted(game.Ask("getcampaigndetails")));
}

}
