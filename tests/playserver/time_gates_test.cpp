#include "base/text.h"
#include "tests/playserver/client.h"

#include <fstream>

namespace playserver
{

class TimeGates : public PlayServerTest
{
protected:
    static constexpr std::int64_t day = 86'400;

    static bool Begin(Client& game, int adventure, int objective)
    {
        return IsAccepted(game.Ask("setcurrentobjective",
            {{"game_instance_id", "1"}, {"adventure_id", std::to_string(adventure)},
                {"time_gate_objective", std::to_string(objective)}}));
    }
    static Json Finish(Client& game, int area)
    {
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", area + 1,
            R"(, "stats": {"gold_gained": "1e9"}}]})"));
        return game.Ask("softreset", {{"game_instance_id", "1"}})["reset_details"_sym];
    }
    static Json Open(Client& game, const char* hero) { return game.Ask("opentimegate", {{"valdrun_id", hero}}); }
    // A new player opens the gate of hero 1011 and begins its first adventure.
    bool BeginInGate(Client& game)
    {
        game.Play();
        Finish(game, 10);
        Pass(day);
        return IsAccepted(Open(game, "1011")) && Begin(game, 9301, 1);
    }
};

TEST_F(TimeGates, OpenOnceAWeekendForNothing)
{
    Client game(port);
    const Json before = game.Play()["time_gates"_sym]["time_gate_available"_sym]; // a Thursday
    EXPECT_EQ(game.Play()["time_gates_enabled"_sym], Json(false)); // after the second adventure
    EXPECT_GT(before["time_to_free_gate"_sym].To(0), 0);
    EXPECT_EQ(Open(game, "1011")["okay"_sym], Json(false)); // without pieces
    Pass(day);
    EXPECT_EQ(
        game.Ask("gettimegatedetails")["time_gates"_sym]["time_gate_available"_sym]["time_to_free_gate"_sym], Json(0));
    Finish(game, 10);
    EXPECT_FALSE(Begin(game, 9301, 1));
    const Json opened = Open(game, "1011")["time_gates"_sym]["time_gate_open"_sym];
    EXPECT_EQ(opened["time_to_close"_sym].To(std::int64_t(0)), 3 * day);
    EXPECT_EQ(Open(game, "1012")["okay"_sym], Json(false)); // one at a time

    EXPECT_FALSE(Begin(game, 9303, 1)); // the gate of somebody else
    EXPECT_FALSE(Begin(game, 9301, 2)); // the first objective comes first
    ASSERT_TRUE(Begin(game, 9301, 1));
    EXPECT_EQ(game.Ask("closetimegate")["okay"_sym], Json(false)); // somebody is inside
    const Json first = Finish(game, 55)["rewards"_sym]["adventure_rewards"_sym];
    EXPECT_EQ(first["ostvar_id"_sym], Json(1011));
    EXPECT_EQ(first["chests"_sym]["11"], Json(2));
    EXPECT_FALSE(Begin(game, 9301, 1)); // once

    // The second one asks for more, and the party's own version of the adventure says so.
    ASSERT_TRUE(Begin(game, 9301, 2));
    const Json party = game.Play()["game_instances"_sym].Items()[0];
    const Json& version = party["defines"_sym]["adventure_defines"_sym].Items()[0];
    EXPECT_EQ(version["objectives"_sym].Items()[0]["area"_sym], Json(70));
    EXPECT_EQ(Finish(game, 60)["objective_completed"_sym], Json(false));
    EXPECT_EQ(game.Play()["time_gates"_sym]["time_gate_open"_sym]["highest_area_unlocked"_sym], Json(61));
    const Json history = game.Ask("getcompletiondata", {{"level", "0"}})["data"_sym]["timegate"_sym];
    EXPECT_EQ(history, *Json::Parse(R"({"1011": {"c": 1, "a": 56}})"));
    EXPECT_TRUE(Begin(game, 9301, 4)); // free play
    Finish(game, 55);

    // Favor that was earned behind the gate has to be converted once it is closed.
    const auto favor
        = [](const Json& answer) { return *FindRecord(answer["reset_currencies"_sym], "currency_id"_sym, 17); };
    EXPECT_EQ(favor(game.Play())["hard_force_convert"_sym], Json(false));
    const Json closed = game.Ask("closetimegate");
    EXPECT_EQ(closed["okay"_sym], Json(true));
    EXPECT_FALSE(closed["time_gates"_sym].Has("time_gate_open"_sym));
    EXPECT_EQ(favor(closed)["hard_force_convert"_sym], Json(true));
    EXPECT_EQ(game.Play()["time_gates_enabled"_sym], Json(true));
    EXPECT_EQ(Open(game, "1012")["okay"_sym], Json(true)); // for the pieces that came with the second adventure
    game.Ask("closetimegate");
    EXPECT_EQ(Open(game, "1012")["okay"_sym], Json(false)); // one a weekend
    Pass(7 * day);
    EXPECT_EQ(Open(game, "1012")["okay"_sym], Json(true));
    Pass(-364 * day); // the clock was a year ahead
    const Json open = game.Play()["time_gates"_sym]["time_gate_open"_sym];
    EXPECT_EQ(open["time_to_close"_sym].To(std::int64_t(0)), 3 * day);
}

// A client must leave a gate that has closed; what it did there still counts.
TEST_F(TimeGates, PayRunsThatEndAfterThemAndConsoleForTheRest)
{
    Client game(port);
    ASSERT_TRUE(BeginInGate(game));
    Pass(4 * day);
    const auto login = [&] {
        const Json details = game.Play();
        return std::pair(details["time_gates"_sym]["time_gate_key_pieces"_sym].To(0), game.actions);
    };
    const auto [pieces, actions] = login();
    EXPECT_EQ(pieces, 2); // the first objective is under way
    EXPECT_EQ(actions, *Json::Parse(R"([{"action": "give_time_gate_key_fragments", "count": 2}])"));
    const Json reset = Finish(game, 55);
    EXPECT_EQ(reset["rewards"_sym]["adventure_rewards"_sym]["ostvar_id"_sym], Json(1011));
    const auto [after, none] = login();
    EXPECT_EQ(after, 8); // six came with the second adventure
    EXPECT_EQ(none, Json(Json::List()));
}

// Gates ask for more areas than when this one was opened.
TEST_F(TimeGates, AskForTheAreasWithWhichTheyWereOpened)
{
    {
        Client game(port);
        ASSERT_TRUE(BeginInGate(game));
    }
    server.reset();
    const std::string path = settings.data + "/1.json";
    Json file = Read(path);
    At(At(At(file, "details"_sym), "time_gates"_sym), "open"_sym).AsDictionary()->Remove("objective_levels"_sym);
    At(ListAt(file, "parties"_sym).front(), "details"_sym).AsDictionary()->Remove("goal_area"_sym);
    std::ofstream(path) << file.Write();
    Restart();

    Client game(port);
    for (const auto& [objective, area] : {std::pair(1, 50), {2, 65}, {3, 50}}) {
        SCOPED_TRACE(objective);
        if (objective > 1)
            ASSERT_TRUE(Begin(game, 9301, objective));
        const Json details = game.Play();
        const Json& gate = details["time_gates"_sym]["time_gate_open"_sym];
        EXPECT_EQ(gate["objective_levels"_sym].Write(), "[50,65]");
        EXPECT_EQ(gate["variant_adventure_details"_sym]["objectives_text"_sym], Json("Complete area 50"));
        const Json party = Items(details["game_instances"_sym]).at(0);
        const Json version = Items(party["defines"_sym]["adventure_defines"_sym]).at(0);
        EXPECT_EQ(Items(version["objectives"_sym]).at(0)["area"_sym], Json(area));
        EXPECT_EQ(Finish(game, area)["objective_completed"_sym], Json(true));
        EXPECT_FALSE(Begin(game, 9301, objective)) << "each pays once";
    }
    game.Ask("closetimegate");
    const Json next = Open(game, "1012")["time_gates"_sym]["time_gate_open"_sym];
    EXPECT_EQ(next["objective_levels"_sym].Write(), "[55,70]");
}

TEST_F(TimeGates, OpenAgainWhenTheClockWasAhead)
{
    Client game(port);
    ASSERT_TRUE(BeginInGate(game));
    Finish(game, 55);
    const Json before = game.Play()["time_gates"_sym];
    Pass(9 * day);
    EXPECT_FALSE(game.Play()["time_gates"_sym].Has("time_gate_open"_sym));
    Pass(-9 * day);
    EXPECT_EQ(game.Play()["time_gates"_sym], before);
}

TEST_F(TimeGates, StayOpenWhenTheClockIsBehind)
{
    Client game(port);
    game.Play();
    Finish(game, 10);
    game.Save("{}");
    Pass(-1); // clocks are set right by seconds all the time
    game.Play();
    Pass(day + 1);
    Open(game, "1011");
    const auto left = [&game] {
        return game.Play()["time_gates"_sym]["time_gate_open"_sym]["time_to_close"_sym].To(std::int64_t(0));
    };
    Pass(day);
    EXPECT_EQ(left(), 2 * day);
    Pass(-364 * day);
    EXPECT_EQ(left(), 3 * day);
    game.Save("{}");
    Pass(364 * day);
    EXPECT_EQ(left(), 2 * day);

    game.Save("{}");
    Pass(-364 * day);
    game.Play();
    game.Ask("closetimegate");
    ASSERT_EQ(Open(game, "1012")["okay"_sym], Json(true));
    game.Save("{}");
    Pass(-600); // without a battery, a clock begins at the same time whenever the machine starts
    game.Play();
    game.Save("{}");
    Pass(371 * day + 600); // a week after the last save with the right time
    EXPECT_EQ(left(), 3 * day);
    Pass(day);
    EXPECT_EQ(left(), 2 * day);
}

TEST_F(TimeGates, ConsoleForARunInVain)
{
    Client game(port);
    game.Play();
    Finish(game, 10);
    Pass(day);
    Open(game, "1012");
    ASSERT_TRUE(Begin(game, 9303, 1));
    Pass(7 * day);
    ASSERT_EQ(Open(game, "1011")["okay"_sym], Json(true)); // the next weekend
    EXPECT_EQ(Finish(game, 20)["objective_completed"_sym], Json(false));
    EXPECT_EQ(game.Play()["time_gates"_sym]["time_gate_key_pieces"_sym], Json(9));
}

}
