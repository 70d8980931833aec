/*
 * Runs a playserver inside the test process on a temporary folder and talks to it over HTTP the
 * way a game client does. The fixture owns the folder, settings, server and port; a restart
 * destroys the server and starts another on the same accounts, so the accounts outlive it while
 * the port may change. A Client made before a restart therefore keeps the old port. Play must come
 * before calls that need a login, since it collects the ids that Complete adds to later requests.
 */
#include "tests/playserver/client.h"

#include "base/codec.h"
#include "base/text.h"

#include <fstream>

namespace playserver
{

PlayServerTest::PlayServerTest()
{
    // mkdtemp writes the final name over the six X, so it needs a string that can be changed.
    std::string name = testing::TempDir() + "playserver-XXXXXX";
    folder = mkdtemp(name.data());
    std::filesystem::create_directories(folder / "content/mobile_assets/Heroes");
    // The link's target is absolute because a relative one would be looked up from the temporary
    // folder.
    std::filesystem::create_directory_symlink(std::filesystem::absolute("content/tables"), folder / "content/tables");
    std::ofstream(folder / "content/mobile_assets/Heroes/hedda") << "a door";
    std::ofstream(folder / "content/secret") << "not served";

    settings.data = folder / "accounts";
    settings.content = folder / "content";
    settings.clock = start;
    settings.testToken = "open";
    Restart();
}

PlayServerTest::~PlayServerTest()
{
    server.reset();
    // remove_all deletes the link to the tables and doesn't follow it, so the real tables stay.
    std::filesystem::remove_all(folder);
}

void PlayServerTest::Restart()
{
    Restart(settings);
}

void PlayServerTest::Restart(Settings changed)
{
    // The old server goes first, so that two never work on the same accounts.
    server.reset();
    server = std::make_unique<Server>(std::move(changed));
    std::string error;
    ASSERT_TRUE(server->Start(error)) << error;
    port = std::stoi(server->Address().substr(std::string("http://127.0.0.1:").size()));
}

void PlayServerTest::Pass(std::int64_t seconds)
{
    Control("clock", base::Concat("{\"forward\":", seconds, "}"));
}

Json PlayServerTest::Read(const std::filesystem::path& file)
{
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return *Json::Parse(text.str());
}

void PlayServerTest::MakeAccount(std::string_view details)
{
    Client(port).Play();
    // The server is down while the file changes, so it can't write over the edit, and the next one
    // starts from the changed file.
    server.reset();
    const std::filesystem::path file = std::filesystem::path(settings.data) / "1.json";
    Json account = Read(file);
    const Json changes = *Json::Parse(details);
    for (const auto& [key, value] : Entries(changes))
        At(At(account, "details"_sym), key.Text()) = value;
    std::ofstream(file) << account.Write();
    Restart();
}

Json PlayServerTest::Control(const std::string& name, const std::string& body)
{
    httplib::Client http("127.0.0.1", port);
    const httplib::Headers token = {{"Test-Token", settings.testToken}};
    const httplib::Result result = body.empty() ? http.Get("/__test/" + name, token)
                                                : http.Post("/__test/" + name, token, body, "application/json");
    EXPECT_TRUE(result && result->status == 200) << name << " " << body;
    return result ? Json::Parse(result->body).value_or(Json()) : Json();
}

// Params is a multimap: a parameter that the caller already gave is sent twice, not replaced.
Parameters Client::Complete(const std::string& call, Parameters parameters)
{
    parameters.emplace("call", call);
    parameters.emplace("language_id", "1");
    parameters.emplace("user_id", userId);
    parameters.emplace("hash", hash);
    parameters.emplace("mobile_client_version", "561");
    parameters.emplace("request_id", std::to_string(++requests));
    if (!instance.empty())
        parameters.emplace("instance_id", instance);
    return parameters;
}

Json Client::Read(const httplib::Result& result)
{
    if (!result)
        return "no answer";
    EXPECT_EQ(result->status, 200);
    // A body that isn't JSON comes back as a string, so tests can compare it as it is.
    return Json::Parse(result->body).value_or(result->body);
}

Json Client::Ask(const std::string& call, Parameters parameters)
{
    const std::string path
        = "/post.php?" + httplib::detail::params_to_query_str(Complete(call, std::move(parameters))) + "&";
    // The finished path is stored, so Again repeats the very same request_id instead of counting
    // on.
    last = [this, path] { return Read(http.Get(path)); };
    return last();
}

Json Client::Tell(const std::string& call, Parameters parameters)
{
    const Parameters form = Complete(call, std::move(parameters));
    last = [this, call, form] { return Read(http.Post("/post.php?call=" + call + "&", form)); };
    return last();
}

Json Client::Again()
{
    // Needs an earlier Ask or Tell; an empty std::function throws.
    return last();
}

Json Client::Play()
{
    const Json login = Ask("getuserdetailsfromplatformid", {{"platform_user_id", device}, {"platform_id", "14"}});
    userId = login.Read("user_id"_sym, std::string());
    hash = login.Read("hash"_sym, std::string());
    instanceKey = Ask("initializemobilesession", {{"auth_ticket", ""}}).Read("instance_key"_sym, std::string());
    const Json answer = Ask("getuserdetails", {{"instance_key", instanceKey}});
    instance = answer["details"_sym].Read("instance_id"_sym, std::string());
    actions = answer["actions"_sym];
    return answer["details"_sym];
}

Json Client::Save(const std::string& document)
{
    // The checksum covers the plain document with a fixed ending, not the packed form.
    const std::string packed = base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(document), 9)));
    const std::string checksum = base::Md5(base::AsBytes(document + "localplayserverchecksumtext"));
    return Tell("saveuserdetails", {{"details_compressed", packed}, {"checksum", checksum}});
}

}
