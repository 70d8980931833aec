// Whether a night away brings what a night in front of the screen would: the same party plays eight hours, and catches
// them up. Prints the areas and the gold (its logarithm) of both, with their spread over several runs.
#include "base/singleton.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/support/battle/battle_runner.h"

#include <cmath>
#include <cstdio>

using namespace base::literals;

namespace
{

constexpr std::int32_t hours = 8, runs = 4, minutesBefore = 20;
// Game seconds per simulated step, the same for both ways of spending the night.
constexpr double step = 0.2;

struct Result {
    double area = 0, gold = 0;
};

// Plays one night from a fresh start, so that runs don't influence each other. `seed` makes the
// runs differ.
Result Play(std::int32_t seed, std::int32_t heroes, std::int32_t level, std::int32_t area, bool away)
{
    Result result;
    {
        // The block ends the runner before the singletons are dropped below.
        BattleRunner battle(seed);
        battle.Logs = false;
        battle.UseDemoContent();
        BattleRunner::Start party{.area = area};
        for (std::int32_t id = 1001; id < 1001 + heroes; ++id) {
            party.heroes.push_back({.id = id, .level = level});
            // Each hero gets all upgrades that a hero of this level may have.
            for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
                if (upgrade.Read("hero_id"_sym, 0) == id && upgrade.Read("required_level"_sym, 0) <= level)
                    party.heroes.back().upgrades.push_back(upgrade.Read("id"_sym, 0));
        }
        game::GameSettings::Instance().BetterOfflineGold = true; // as the start of the game reads it
        battle.Begin(party);
        battle.Run(minutesBefore * 60, step); // the estimates of a catch-up are made of what was measured in play
        // Taken after the first minutes, so only the gold of the night itself counts.
        const game::Quad before = battle.Party().StatHandler().GoldGained;
        if (away) {
            battle.BeginCatchUp(hours * 3600);
            // The party is headless while it catches up. Each round runs ten steps and looks
            // again.
            while (battle.Party().IsHeadless())
                battle.Run(10 * step, step);
        } else
            battle.Run(hours * 3600, step);
        const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
        // Subtracts as Quad and converts only the difference. The lower limit of 1 turns a night
        // without gold into 0 instead of minus infinity.
        result = {double(campaign.HighestAvailableAreaLevel()),
            std::log10(std::max(1.0, double(battle.Party().StatHandler().GoldGained - before)))};
    }
    // Singletons first, then the sweep, so that objects they held can go as well before the next
    // run.
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return result;
}

void Print(const char* name, const std::vector<Result>& results)
{
    // Mean and standard deviation of one field. Areas 10 and 14 have mean 12; their squares
    // average 148, less 144 is 4, so the spread is 2.
    const auto spread = [&](double Result::* field) {
        double sum = 0, squares = 0;
        for (const Result& result : results) {
            sum += result.*field;
            squares += result.*field * result.*field;
        }
        const double mean = sum / double(results.size());
        // Rounding can push the difference slightly below zero when all runs agree, and the root
        // would be NaN.
        return std::pair(mean, std::sqrt(std::max(0.0, squares / double(results.size()) - mean * mean)));
    };
    const auto [area, areas] = spread(&Result::area);
    const auto [gold, golds] = spread(&Result::gold);
    std::setbuf(stdout, nullptr);
    std::printf("  %-7s area %6.1f +- %4.1f   gold 10^%.2f +- %.2f\n", name, area, areas, gold, golds);
}

}

int main()
{
    constexpr struct {
        std::int32_t heroes, level, area;
    } parties[] = {{1, 10, 1}, {3, 40, 1}, {5, 100, 1}, {5, 100, 20}, {10, 400, 1}, {10, 400, 60}};
    for (const auto& [heroes, level, area] : parties) {
        std::printf("%d heroes of level %d from area %d on, %d hours:\n", heroes, level, area, hours);
        for (const bool away : {false, true}) {
            std::vector<Result> results;
            // Both ways use the same seeds, so they differ only in how the night is spent.
            for (std::int32_t seed = 1; seed <= runs; ++seed)
                results.push_back(Play(seed, heroes, level, area, away));
            Print(away ? "away" : "played", results);
        }
    }
}
