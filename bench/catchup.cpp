// A party that catches up: ten heroes fight their way through an adventure in passes that nobody sees.
#include "base/singleton.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "tests/support/battle/battle_runner.h"

#include <chrono>
#include <cstdio>
#include <malloc.h>

using namespace base::literals;
using Clock = std::chrono::steady_clock;

namespace
{

constexpr double step = 0.2;

std::size_t MemoryInUse()
{
    const auto memory = mallinfo2();
    return memory.uordblks + memory.hblkhd; // slabs are large blocks
}

double SecondsSince(Clock::time_point begin)
{
    return std::chrono::duration<double>(Clock::now() - begin).count();
}

void Begin(BattleRunner& battle, std::int32_t area = 1)
{
    battle.Logs = false;
    battle.UseDemoContent();
    // An area may take five real seconds. Here the clock runs with the game: as long as the passes of five seconds.
    battle.Define(R"({"game_rule_defines": [{"id": 6, "rule": {"use": true, "max_ticks_per_step": 24000000}}]})");
    battle.Begin(battle.TenHeroes(400, area));
}

void PlayAnHour()
{
    constexpr std::int32_t passes = 18'000;
    constexpr std::int32_t farthest = 70; // beyond what they can beat: there are never more monsters than there
    BattleRunner battle;
    Begin(battle, farthest);
    battle.Run(300, step); // until everything has been used once
    const std::size_t memory = MemoryInUse();
    const Clock::time_point begin = Clock::now();
    battle.Run(passes * step, step);
    std::printf("%.0f passes a second, up to area %d\n", passes / SecondsSince(begin),
        battle.Party().GetActiveCampaignData().CurrentAreaID());
    std::printf(
        "memory in use: %zu kB after 5 minutes, %zu kB after an hour more\n", memory / 1024, MemoryInUse() / 1024);
}

// With a catch-up's rules: most areas are skipped, and the time that is left is credited.
void CatchUpANight()
{
    constexpr std::int32_t hours = 8, passesPerFrame = 400;
    BattleRunner battle;
    Begin(battle);
    battle.BeginCatchUp(hours * 3600);
    const game::OfflineProgressHandlerV2& handler = *battle.Party().OfflineHandler();
    const Clock::time_point begin = Clock::now();
    std::int32_t frames = 0;
    for (; handler.OfflineTimeSimulated() < handler.OfflineTimeRequested(); ++frames)
        battle.Run(passesPerFrame * step, step);
    std::printf("%d hours away: %d frames of %d passes in %.2f s, up to area %d\n", hours, frames, passesPerFrame,
        SecondsSince(begin), handler.HighestCompletedArea() + 1);
}

}

int main()
{
    PlayAnHour();
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    CatchUpANight();
}
