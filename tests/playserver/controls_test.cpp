/*
 * Makes the server misbehave on request and checks what it logs and refuses. Control lines up
 * faults or fetches the log by way of the server's test paths, while a Client sees the effects as
 * the game would. The test of World needs no server and reads the warnings from base::Log.
 */
#include "base/log.h"
#include "playserver/world.h"
#include "tests/playserver/client.h"

#include <fstream>
#include <gmock/gmock.h>

namespace playserver
{

class Controls : public PlayServerTest
{
};

TEST_F(Controls, MakeEveryWayToFail)
{
    Client game(port);
    game.Play();
    Control("next",
        R"({"call": "getcampaigndetails", "answer": {"success": false, "error_code": 5, "failure_reason": "Back soon"}})");
    // With one answer before it and one dropped call after it, this makes four faulty calls; the
    // repeat by Again is the first to get through.
    Control("next", R"({"call": "getcampaigndetails", "raw": "Bad Request, says the balancer", "times": 2})");
    Control("next", R"({"call": "getcampaigndetails", "drop": true})");
    EXPECT_TRUE(IsAccepted(game.Ask("seenresetdetails"))); // not meant
    EXPECT_EQ(game.Ask("getcampaigndetails")["error_code"_sym], Json(5));
    EXPECT_EQ(game.Ask("getcampaigndetails"), Json("Bad Request, says the balancer"));
    EXPECT_EQ(game.Ask("getcampaigndetails"), Json("Bad Request, says the balancer"));
    EXPECT_EQ(game.Ask("getcampaigndetails"), Json("no answer"));
    EXPECT_TRUE(IsAccepted(game.Again()));

    Control("next", R"({"call": "getcampaigndetails", "hang": true})");
    // 0.2 seconds instead of 120, or the test could wait two minutes for the hanging answer.
    game.http.set_read_timeout(0, 200'000);
    EXPECT_EQ(game.Ask("getcampaigndetails"), Json("no answer"));
}

TEST_F(Controls, ShowWhatArrivedButNoSecret)
{
    Client game(port, "my device");
    game.Play();
    game.Ask("getcampaigndetails", {{"campaign_id", "901"}});
    const Json log = Control("log", "");
    const Json& last = Items(log).back();
    EXPECT_EQ(last["call"_sym], Json("getcampaigndetails"));
    EXPECT_EQ(last["parameters"_sym]["campaign_id"_sym], Json("901"));
    EXPECT_EQ(log.Write().find(game.hash), std::string::npos);
    EXPECT_EQ(log.Write().find("my device"), std::string::npos);
}

TEST_F(Controls, LogFewLinesHoweverOftenSomebodyCalls)
{
    base::Log::WriteToFile(folder / "log.txt");
    Client stranger(port), player(port);
    player.Play();
    // The stranger never logged in and gets one line for 100 refusals; the player is known and
    // gets 20.
    for (int i = 0; i < 100; ++i) {
        EXPECT_FALSE(IsAccepted(stranger.Ask("getcampaigndetails")));
        EXPECT_FALSE(IsAccepted(player.Ask("setcurrentobjective")));
    }
    base::Log::WriteToFile({});
    std::ifstream log(folder / "log.txt");
    int strangers = 0, players = 0;
    for (std::string line; std::getline(log, line);) {
        strangers += line.starts_with("refused getcampaigndetails");
        players += line.starts_with("refused setcurrentobjective");
    }
    EXPECT_EQ(strangers, 1);
    EXPECT_EQ(players, 20);
}

TEST(World, WarnsOfEachFaultOfTheContentOnceAMinute)
{
    const World world;
    for (int i = 0; i < 100; ++i) {
        // The texts alternate, so comparing with the last warning alone would let all 200 through.
        world.WarnOfContent("no such reward");
        world.WarnOfContent("no such condition");
    }
    EXPECT_THAT(base::Log::TakeWarnings(), testing::ElementsAre("no such reward", "no such condition"));
}

TEST_F(Controls, OldClientsAreToldToUpdate)
{
    Settings strict = settings;
    // Clients here report version 561, which is below 600.
    strict.leastClientVersion = 600;
    Restart(strict);
    EXPECT_EQ(Client(port).Ask("getcampaigndetails")["error_code"_sym], Json(22));
}

}
