#include "base/clock.h"
#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// An area has five seconds of real time, then twice and three times as many; after that the party goes back.
TEST_F(BattleParty, CatchingUpGivesAnAreaThatTakesLongThreeChances)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e9}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 7});
    static std::int64_t now;
    now = 1'800'000'000'000;
    base::Clock::Set([] { return now; });
    BeginCatchUp(100'000);
    std::int32_t seconds = 0;
    for (; seconds < 30 && Party().OfflineHandler()->OfflineTimeSimulated() < 100'000; ++seconds) {
        Run(0.2, 0.2);
        now += 1000;
    }
    base::Clock::Set(nullptr);
    EXPECT_NEAR(seconds, 15, 2) << "it can't go back behind where it began, so the rest of the time is idle";
    static_cast<void>(base::Log::TakeWarnings()); // the progress dialog has no graphics here
}
