// The first hours of a new player. Prints minute by minute how far the party is, how much of the damage came from
// clicks, how many monsters there were at once and how far they came into the screen, what opened, and how long bosses
// took; at the end, what a night away brings.
//
//     bench_road [MINUTES] [CLICKS A SECOND [SEED]]
#include "base/number.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/support/battle/sensible_player.h"

#include <cstdio>

using namespace game;

namespace
{

struct Crowd {
    std::int32_t most = 0, sum = 0, seconds = 0; // seconds with monsters
    float nearest = 1; // part of the screen's width that lies before the one who came furthest

    void Count(const Area& area)
    {
        const float width = float(engine::EngineSettings::Instance().ScreenWidth);
        std::int32_t count = 0;
        for (const Monster* const monster : area.ActiveMonsters())
            if (monster->IsAlive() && !monster->Transitioning()) {
                ++count;
                nearest = std::min(nearest, monster->X() / width);
            }
        most = std::max(most, count);
        sum += count;
        seconds += count > 0;
    }
    double Usual() const { return seconds > 0 ? double(sum) / seconds : 0; }
};

void SleepEightHours(BattleRunner& battle)
{
    constexpr std::int32_t hours = 8;
    const ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    const std::int32_t area = campaign.HighestAvailableAreaLevel();
    const Quad before = battle.Party().StatHandler().GoldGained;
    battle.BeginCatchUp(hours * 3600);
    const OfflineProgressHandlerV2& handler = *battle.Party().OfflineHandler();
    while (handler.OfflineTimeSimulated() < handler.OfflineTimeRequested())
        battle.Run(10, 0.2);
    battle.Run(1, 0.2);
    std::printf("%d hours away bring %.1f times the gold of all that was played, and lead from area %d to %d\n", hours,
        double((battle.Party().StatHandler().GoldGained - before) / before), area,
        campaign.HighestAvailableAreaLevel());
}

}

int main(int count, char** arguments)
{
    const auto argument
        = [&](int i, double usual) { return count > i ? base::ParseReal(arguments[i]).value_or(usual) : usual; };
    const double minutes = argument(1, 60), clicks = argument(2, 3);
    std::setbuf(stdout, nullptr);
    BattleRunner battle(std::int32_t(argument(3, 42)));
    battle.Logs = false;
    battle.UseDemoContent();
    BattleRunner::Start start{.watched = true, .blind = true};
    std::vector<std::int32_t> heroes;
    for (std::int32_t id = 1001; id <= 1010; ++id) {
        heroes.push_back(id);
        start.heroes.push_back({.id = id, .level = start.heroes.empty() ? 1 : 0});
    }
    GameSettings::Instance().BetterOfflineGold = true; // as the start of the game reads it
    battle.Begin(start);
    const auto player = base::New<SensiblePlayer>(battle, heroes);
    std::printf("minute area       gold  clicks  crowd, at most, comes in\n");
    Crowd crowd;
    for (std::int32_t second = 1; second <= minutes * 60; ++second) {
        player->PlaySecond(clicks);
        crowd.Count(battle.Party().Controller()->GetArea());
        if (second % 60 == 0) {
            const ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
            std::printf("%6d %4d %10.4g %6.0f%% %6.1f %8d %8.0f%%  %s\n", second / 60,
                campaign.HighestAvailableAreaLevel(), double(campaign.Gold()), 100 * player->TakeShareOfClicks(),
                crowd.Usual(), crowd.most, 100 * (1 - crowd.nearest), player->TakeNews().c_str());
            crowd = {};
        }
    }
    SleepEightHours(battle);
    for (std::int32_t second = 0; second < 15; ++second) // the player buys once in that time
        player->PlaySecond(0);
    std::printf("It pays for: %s\n", player->TakeNews().c_str());
}
