#pragma once

#include "playserver/server.h"
#include "playserver/wire.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <httplib.h>

namespace playserver
{

// A server on folders of its own, with the game's real tables. Its clock stands still until a test moves it.
class PlayServerTest : public testing::Test
{
protected:
    static constexpr std::int64_t start = 1'760'000'000;

    PlayServerTest();
    ~PlayServerTest() override;
    void Restart();
    void Restart(Settings changed);
    void Pass(std::int64_t seconds);
    // The account of "device", with these keys of its details. The clock goes back to the start.
    void MakeAccount(std::string_view details);
    static Json Read(const std::filesystem::path& file);
    Json Control(const std::string& name, const std::string& body); // the answer, where there is one

    std::filesystem::path folder;
    Settings settings;
    std::unique_ptr<Server> server;
    int port = 0;
};

using Parameters = httplib::Params;

// A client with the least that the game sends and remembers.
class Client
{
public:
    explicit Client(int port, std::string device = "device") : http("127.0.0.1", port), device(std::move(device))
    {
        http.set_read_timeout(120); // a busy machine needs time
    }

    Json Ask(const std::string& call, Parameters parameters = {}); // GET
    Json Tell(const std::string& call, Parameters parameters); // POST
    Json Again(); // the last call once more, as after a time-out

    // From the first question to the details of the account.
    Json Play();
    Json Save(const std::string& document);

    httplib::Client http;
    std::string device;
    Json actions; // of the latest details
    int requests = 1000; // number of the last one
    std::string userId = "0", hash, instance, instanceKey = "0";

private:
    Parameters Complete(const std::string& call, Parameters parameters);
    Json Read(const httplib::Result& result);

    std::function<Json()> last;
};

}
