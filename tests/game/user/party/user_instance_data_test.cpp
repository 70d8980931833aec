/*
 * Checks the record kept for one party: the name it shows, the summary drawn from the server's
 * details, a rename that is undone when the server refuses it, and the time since the last save.
 * The wall clock is set by hand, so elapsed seconds are exact. The rename test plays the server
 * itself and passes frames until the reply has arrived.
 */
#include "game/user/party/user_instance_data.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "platform/app/time.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

constexpr std::int64_t beginning = 1'700'000'000'000;

struct UserInstanceDataTest : BattleWorld {
    UserInstanceDataTest() { Wait(0); }
    // Moves the clock on by the given seconds, counted from `beginning`; 0 puts it back there. The
    // total is static and outlives a test, so the constructor calls Wait(0): otherwise a test
    // would begin at the time the one before it had reached.
    static void Wait(std::int64_t seconds)
    {
        static std::int64_t passed;
        passed = seconds ? passed + seconds : 0;
        platform::Time::SetWallClock(beginning + passed * 1000);
    }
};

}

TEST_F(UserInstanceDataTest, ReadsWhatTheServerTells)
{
    const auto record = New<UserInstanceData>(2);
    EXPECT_EQ(record->PartyName(), "Adventure Party 2");
    record->CustomName = "  ";
    EXPECT_EQ(record->PartyName(), "Adventure Party 2");
    record->CustomName = "Owls";
    EXPECT_EQ(record->PartyName(), "Owls");
    EXPECT_FALSE(record->GetInstanceSummary().Loaded);
    EXPECT_EQ(record->GetInstanceSummary().FormationCampaignID, -1);

    record->SetLastUserData(*Json::Parse(R"({"game_instance_id": 2, "seconds_since_last_save": 500, "current_area": 7,
        "gold": "1500", "formation": [1001, -1, 1002], "multi_reset_area": 50, "multi_reset_count": 3,
        "auto_reset_stats": {"resets_since_last_manual": 4}, "offline_progress_required": true, "current_patron_id": 0,
        "stats": {"this_reset_highest_base_damage_dealt_hero_id": 1002}})"));
    const InstanceSummary summary = record->GetInstanceSummary();
    EXPECT_TRUE(summary.Loaded);
    EXPECT_EQ(summary.Area, 7);
    EXPECT_EQ(summary.Gold, 1500);
    EXPECT_EQ(summary.ResetArea, 50);
    EXPECT_EQ(summary.ResetCountWelcomeBack, 3);
    EXPECT_EQ(summary.ResetsSinceLastManual, 4);
    EXPECT_EQ(summary.ActivePatronTier, 0);
    EXPECT_EQ(summary.HighestBaseDamageHeroID, 1002);
    EXPECT_EQ(summary.AreaGoalText, "");
    // Of the three places in the formation two hold a hero; the -1 between them is an empty place
    // and isn't counted.
    EXPECT_EQ(record->ActiveValdrunsCount(), 2);
    EXPECT_TRUE(record->ServerRequiredOffline);
}

TEST_F(UserInstanceDataTest, KeepsItsOldNameIfTheServerRefusesTheNewOne)
{
    std::string_view answer = R"({"success": true})";
    tests::ServerAnswers server([&](std::string_view) { return std::string(answer); });
    const auto pass = [] {
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
        base::Object::Sweep();
    };
    const auto record = New<UserInstanceData>(2);
    record->Rename(" Owls ");
    server.Await(pass);
    EXPECT_EQ(record->CustomName, "Owls");
    answer = R"({"success": false, "failure_reason": "no"})";
    record->Rename("Adventure Party 2");
    // The default name is kept as an empty custom name. It shows at once, before the server has
    // replied, and the refusal then brings back the last accepted name.
    EXPECT_EQ(record->CustomName, "");
    server.Await(pass);
    EXPECT_EQ(record->CustomName, "Owls");
    base::Log::TakeWarnings({"saveinstancename"});
}

TEST_F(UserInstanceDataTest, KnowsWhenItWasSaved)
{
    const auto record = New<UserInstanceData>(1);
    Wait(100);
    // -1 means that no save time is known, however long the clock runs.
    EXPECT_EQ(record->TimeSinceLastSave(), -1);
    record->SetTimeSinceLastSave(30);
    EXPECT_FALSE(record->InstanceCaughtUpRealTime);
    Wait(60);
    // 30 seconds told by the server and 60 passed since make 90.
    EXPECT_EQ(record->TimeSinceLastSave(), 90);
    record->SetTimeSinceLastSave(0);
    EXPECT_TRUE(record->InstanceCaughtUpRealTime);
    Wait(50);
    record->SetTimeSinceLastSave(0); // saved again
    EXPECT_EQ(record->TimeSinceLastSave(), 0);
}
