// A party that catches up: ten heroes fight their way through an adventure in passes that nobody sees.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "tests/support/battle/battle_runner.h"

#include <chrono>
#include <cstdio>
#include <malloc.h>

using namespace base::literals;

int main()
{
    constexpr std::int32_t passes = 18'000, firstHero = 1001, lastHero = 1010, level = 400; // all upgrades are bought
    constexpr double step = 0.2;
    BattleRunner battle;
    battle.Logs = false;
    battle.UseDemoContent();
    BattleRunner::Start party;
    for (std::int32_t id = firstHero; id <= lastHero; ++id) {
        party.heroes.push_back({.id = id, .level = level});
        for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
            if (upgrade.Read("hero_id"_sym, 0) == id && upgrade.Read("required_level"_sym, 0) <= level)
                party.heroes.back().upgrades.push_back(upgrade.Read("id"_sym, 0));
    }
    battle.Begin(party);
    battle.Run(300, step); // until everything has been used once
    const std::size_t memory = mallinfo2().uordblks;

    using Clock = std::chrono::steady_clock;
    const Clock::time_point begin = Clock::now();
    battle.Run(passes * step, step);
    const std::chrono::duration<double> seconds = Clock::now() - begin;
    std::printf("%.0f passes a second, up to area %d\n", passes / seconds.count(),
        battle.Party().GetActiveCampaignData().CurrentAreaID());
    std::printf("memory in use: %zu kB after 5 minutes, %zu kB after an hour more\n", memory / 1024,
        mallinfo2().uordblks / 1024);
}
