/*
 * Sends kill counts through the stat event and reads back the percentage that the handler has
 * reached for each of three achievements on that one stat. The handler is made by hand here, so
 * ReadData, Setup and InitActive are called in turn before the first event. At the end its save
 * data is checked and it is switched off.
 */
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_external_achievement_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

TEST_F(BattleParty, StoresAchievementsMakeProgress)
{
    Define(R"({"external_achievement_defines": [
        {"id": 3, "stat_name": "MonsterKills", "required_amount": 1000},
        {"id": 2, "stat_name": "MonsterKills", "required_amount": 100, "psn_trophy_id": 40},
        {"id": 1, "stat_name": "MonsterKills", "required_amount": 1}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserData& account = UserData::Instance();
    const auto handler = New<UserExternalAchievementHandler>(account);
    handler->ReadData(*Json::Parse(R"({"external_achievements": [1]})"));
    handler->Setup();
    handler->InitActive();
    account.EventDispatcher().GameActive = true;
    const auto kill = [&account](std::int64_t kills) {
        account.StatHandler().MonsterKills = kills;
        account.EventDispatcher().FireStatChanged("MonsterKills"_sym, 1);
    };
    const auto reached = [&handler] {
        return std::array{handler->PercentReached(1), handler->PercentReached(2), handler->PercentReached(3)};
    };
    kill(0);
    EXPECT_EQ(reached(), (std::array{0, 0, 0}));
    // Achievement 1 was read as granted and stays at 0. Of the others, 150 of 100 stops at 100,
    // and 150 of 1000 is 15.
    kill(150);
    EXPECT_EQ(reached(), (std::array{0, 100, 15}));
    kill(200); // the harder one waits until the easier one is granted
    EXPECT_EQ(reached(), (std::array{0, 100, 15}));
    handler->Granted(2);
    kill(250);
    EXPECT_EQ(reached(), (std::array{0, 100, 25}));

    Json save;
    // Only 2 is written, since 1 was in the data that was read.
    handler->AddSaveData(save, false);
    EXPECT_EQ(save.Write(), R"({"external_achievements":[2]})");
    handler->SaveFailed();
    save = Json();
    handler->AddSaveData(save, false);
    EXPECT_FALSE(save.IsNothing());
    handler->ResetActive();
    // This would make 90 if the stat were still followed.
    kill(900);
    EXPECT_EQ(handler->PercentReached(3), 25);
}
