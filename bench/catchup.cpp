// A party that catches up: ten heroes fight their way through an adventure in passes that nobody sees.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "tests/support/battle/battle_runner.h"

#include <chrono>
#include <cstdio>

using namespace base::literals;

int main()
{
    constexpr std::int32_t heroes = 10, passes = 20'000, firstHero = 1001;
    constexpr double step = 0.2;
    BattleRunner battle;
    battle.Logs = false;
    BattleRunner::Start party;
    for (std::int32_t id = firstHero; id < firstHero + heroes; ++id) {
        if (!battle.FindDefinition("hero_defines"_sym, id)) { // one more like the first
            base::Json hero = *battle.FindDefinition("hero_defines"_sym, firstHero);
            hero.Set("id"_sym, id);
            hero.Set("seat_id"_sym, id - firstHero + 1);
            battle.Define(base::Concat("{\"hero_defines\": [", hero.Write(), "]}"));
        }
        party.heroes.push_back({.id = id, .level = 50});
    }
    battle.Begin(party);
    battle.Run(200, step); // until everything has been used once

    using Clock = std::chrono::steady_clock;
    const Clock::time_point begin = Clock::now();
    battle.Run(passes * step, step);
    const std::chrono::duration<double> seconds = Clock::now() - begin;
    std::printf("%.0f passes a second, up to area %d\n", passes / seconds.count(),
        battle.Party().GetActiveCampaignData().CurrentAreaID());
}
