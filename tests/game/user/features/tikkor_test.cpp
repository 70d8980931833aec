/*
 * Checks how flow runs through a grid of pipe pieces, how a core's experience and buffs are read,
 * and when its target area goes to the server. The fixture loads the pieces and core 2 into the
 * shared data set, and the flow tests turn a result into one line of text, so that order, amounts
 * and overheating are compared together. The handler tests feed JSON to a new handler and then
 * question it.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/tikkor_flow.h"
#include "game/user/features/user_tikkor_handler.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

Json Read(std::string_view text)
{
    return Json::Parse(text).value();
}

// Pieces are named after the sides that their pipes reach: L, U, R, D.
struct Tikkor : testing::Test {
    static constexpr std::int32_t source = 1, LR = 2, LRD = 3, LD = 4, UR = 5, merge = 6, end = 7, LU = 8, RD = 9;

    Tikkor()
    {
        OstvarsGameDataSet::Instance().ReadData(Read(R"({"tikkor_tile_defines": [
            {"tile_id": 1, "ports": [false, false, true, false], "ports_input": [false, false, true, false],
                "properties": {"input_power": 1}},
            {"tile_id": 2, "ports": [true, false, true, false], "ports_input": [true, false, true, false],
                "multiplier": 0.5},
            {"tile_id": 3, "ports": [true, false, true, true], "ports_input": [true, false, true, true]},
            {"tile_id": 4, "ports": [true, false, false, true], "ports_input": [true, false, false, true]},
            {"tile_id": 5, "ports": [false, true, true, false], "ports_input": [false, true, true, false]},
            {"tile_id": 6, "ports": [true, true, true, false], "ports_input": [true, true, false, false],
                "properties": {"multi_input_bonuses": [0.5]}},
            {"tile_id": 7, "ports": [true, false, false, false], "ports_input": [true, false, false, false]},
            {"tile_id": 8, "ports": [true, true, false, false], "ports_input": [true, true, false, false]},
            {"tile_id": 9, "ports": [false, false, true, true], "ports_input": [false, false, true, true]}],
            "tikkor_core_defines": [{"core_id": 2, "exp_thresholds": [10, 50],
                "grid_base": [[0, 0, 0, 0], [0, 0, 0, 0]], "grid_levels": [[1, 1, 1, 1], [1, 1, 1, 1]]}]})"),
            true);
    }

    // The outer vector holds the rows, so placed[y][x] is shown as x,y. Tiles come in the order in
    // which the flow reaches them, and '!' in place of '=' marks one that overheats.
    static std::string Flow(const std::vector<std::vector<std::int32_t>>& placed)
    {
        const TikkorFlow flow(*OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(2), placed, 1);
        std::string text = flow.Overheated ? "hot: " : "";
        for (const Ref<SimulatedTile>& tile : flow.Reached)
            text += base::Concat(tile->GridX, ",", tile->GridY, tile->Overheated ? "!" : "=", tile->InFlow, " ");
        return text;
    }
};

TEST_F(Tikkor, FlowSplitsMeetsAndReturns)
{
    EXPECT_EQ(Flow({{0, LR}}), "");
    // The multiplier of LR adds half, so 1 goes in and 1.5 reaches the end. The end has no port on
    // the right, so the last LR stays dry.
    EXPECT_EQ(Flow({{source, LR, end, LR}}), "0,0=1 1,0=1 2,0=1.5 ");
    // LRD splits 1 into 0.5 to the right and 0.5 down. Both meet in the merge piece as 1, and its
    // bonus of 0.5 for a second input makes 1.5.
    EXPECT_EQ(Flow({{source, LRD, LD}, {0, UR, merge, end}}), "0,0=1 1,0=1 1,1=0.5 2,0=0.5 2,1=1 3,1=1.5 ");
    // The loop leaves merge on the right and returns from above. Its tiles overheat, the source
    // before it doesn't, and what returns isn't added to the inflow.
    EXPECT_EQ(Flow({{0, RD, LD}, {source, merge, LU}}), "hot: 0,1=1 1,1!1 2,1!1 2,0!1 1,0!1 ");
}

TEST_F(Tikkor, CoresGrowAndKeepTheirSettings)
{
    const auto handler = New<UserTikkorHandler>(UserData::Instance());
    handler->ReadData(Read(R"({"tiles": [{"tile_id": 2, "count": 3}, {"tile_id": 99, "count": 1}],
        "tikkor_components": 7, "tikkor_saves": {"a": {"core_id": 2, "grid": [[1, 2]], "instance_id": 1,
            "exp_total": 60, "area_goal": 3, "buffs": {"5": 1, "6": 7, "8": 12}}}})"));
    EXPECT_EQ(handler->PieceInventory().Count(), 1u);
    EXPECT_EQ(handler->TikkorComponentPieces, 7);
    TikkorCoreData& core = *handler->GetTikkorCoreDataByInstance(1);
    EXPECT_EQ(core.TargetArea(), 15);
    // 60 points are past both thresholds, 10 and 50, which means level 3 with 60 - 50 = 10 as
    // progress.
    const LevelInfo level = core.GetLevelInfo();
    EXPECT_TRUE(level.Level == 3 && level.IsMaxLevel && level.ExpGoal == 9999999 - 50 && level.ExpProgress == 10);

    EXPECT_TRUE(handler->GetAutoBuffsForAreaRange(1, 1, 10).empty());
    core.TogglePreferences[TikkorAutoTask::Buff] = true;
    core.ActiveAutoTasks.push_back(TikkorAutoTask::Buff);
    EXPECT_THAT(handler->GetAutoBuffsForAreaRange(1, 1, -1), ElementsAre(5));
    // Both ends of the range count: area 12 brings buff 8, while a start at 5 leaves out buff 5 of
    // area 1.
    EXPECT_THAT(handler->GetAutoBuffsForAreaRange(1, 5, 12), ElementsAre(6, 8));

    // The answer to a purchase brings no pieces.
    handler->ReadData(Read(R"({"tikkor_saves": {"a": {"core_id": 2}, "b": {"core_id": 3}}})"));
    EXPECT_EQ(handler->PieceInventory().Count(), 1u);
    EXPECT_EQ(handler->TikkorSaves().size(), 2u);
    // A second read updates the same object, so a reference to a core outlives it.
    EXPECT_EQ(handler->GetTikkorCoreData(2), &core);
    EXPECT_FALSE(core.CanAutoBuff());
}

// They are part of no save, and would be gone at the next start.
TEST_F(Tikkor, SettingsAreSentUntilTheyArrive)
{
    std::string sent;
    bool works = false;
    const tests::ServerAnswers server([&](std::string_view, std::string_view url) {
        // 11 is the length of the key, so the value begins at from. If no '&' follows, substr
        // takes the rest.
        const std::size_t from = url.find("&area_goal=") + 11;
        sent += base::Concat(url.substr(from, url.find('&', from) - from), " ");
        return works ? R"({"success": true})" : R"({"success": false, "failure_reason": "no"})";
    });
    const auto handler = New<UserTikkorHandler>(UserData::Instance());
    handler->ReadData(Read(R"({"tikkor_saves": {"a": {"core_id": 2}}})"));
    TikkorCoreData& core = *handler->GetTikkorCoreData(2);
    const auto set = [&](std::int32_t area) {
        core.SetTargetArea(area);
        handler->MakeSaveTikkorCall(core);
    };
    const auto save = [&] {
        Json data;
        handler->AddSaveData(data, false);
        server.Await();
    };
    set(20);
    server.Await();
    base::Log::TakeWarnings({"failed: no"});
    works = true;
    save(); // also before the game closes
    save();
    EXPECT_EQ(sent, "20 20 ");

    sent.clear();
    set(30);
    set(40);
    set(50); // the last ones must arrive last
    server.Await();
    save();
    // While 30 is under way, 50 replaces 40, so the calls can't overtake each other.
    EXPECT_EQ(sent, "30 50 ");
}

TEST(UserTikkorHandler, SuperchargesByDoublings)
{
    // The first bonus comes at 1000, and each doubling adds 25. 524288000 is 1000 doubled 19
    // times, so it has 20 * 25 = 500, and -1 says that no step follows.
    for (const auto& [flow, bonus, next] : {std::tuple{999.0f, 0.0f, 1000.0f}, {1000.0f, 25.0f, 2000.0f},
             {1999.0f, 25.0f, 2000.0f}, {2000.0f, 50.0f, 4000.0f}, {524288000.0f, 500.0f, -1.0f}}) {
        EXPECT_EQ(UserTikkorHandler::GetSuperchargePercentBonus(flow), bonus);
        EXPECT_EQ(UserTikkorHandler::GetNextSuperchargeBonus(flow), next);
    }
}

}
