#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "tests/support/battle/battle_runner.h"

#include <gtest/gtest.h>

namespace
{

enum class Seen { Nowhere, OnDesktop, OnConsole };

// The log of four minutes, and each second whether something drew from the battle's luck besides. Gold isn't in it:
// where one sees it, it flies before it counts.
std::string Fought(Seen seen, bool allHeroes)
{
    std::string log;
    {
        BattleRunner battle;
        engine::EngineSettings::Instance().IsConsole = seen == Seen::OnConsole;
        battle.UseDemoContent();
        engine::LooksRandom() = base::SeededRandom(1); // what shows decides which of two timers comes first in a pass
        BattleRunner::Start party
            = {.heroes = {{.id = 1001, .level = 12}, {.id = 1002, .level = 9}, {.id = 1004, .level = 9}}, .area = 3};
        if (allHeroes)
            party = battle.TenHeroes(150, 25);
        party.watched = true;
        party.blind = seen == Seen::Nowhere;
        battle.Begin(party);
        for (int second = 0; second < 240; ++second) {
            battle.Run(1);
            base::SeededRandom luck = base::SharedRandom();
            battle.Log(base::Concat("luck ", luck.Next()));
        }
        const std::string all = battle.TakeLog();
        auto lines = base::Split(all, "\n");
        std::ranges::sort(lines); // by time: what happens in one pass may come in another order
        for (const std::string_view line : lines)
            if (line.find("  gold +") == std::string_view::npos)
                log += base::Concat(line, "\n");
    }
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return log;
}

struct Result {
    std::int32_t area;
    game::Quad gold;
};

// Twenty minutes, after some that were played.
Result PlayOn(bool caughtUp, std::int32_t seed)
{
    constexpr std::int32_t length = 1200;
    Result result;
    {
        BattleRunner battle(seed);
        battle.Logs = false;
        battle.UseDemoContent();
        game::GameSettings::Instance().BetterOfflineGold = true; // as the content's rules say
        BattleRunner::Start party = battle.TenHeroes(150, 45);
        party.watched = true;
        battle.Begin(party);
        battle.Run(400);
        const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
        const game::Quad before = campaign.Gold();
        if (caughtUp) {
            battle.BeginCatchUp(length);
            for (int pass = 0; pass < 20'000 && battle.Party().OfflineHandler()->OfflineTimeSimulated() < length;
                ++pass)
                battle.Run(0.2, 0.2);
        } else
            battle.Run(length);
        result = {campaign.HighestAvailableAreaLevel(), campaign.Gold() - before};
    }
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return result;
}

}

TEST(UnseenBattle, IsTheSameAsAWatchedOne)
{
    for (const bool allHeroes : {false, true}) {
        const std::string unseen = Fought(Seen::Nowhere, allHeroes);
        EXPECT_NE(unseen.find(" loses "), std::string::npos);
        EXPECT_EQ(unseen, Fought(Seen::OnDesktop, allHeroes));
        EXPECT_EQ(unseen, Fought(Seen::OnConsole, allHeroes));
    }
}

// It skips most of the fighting and pays by the rates that were measured, so the results are only alike. One run may
// end five areas before another by luck alone: the mean of several counts.
TEST(UnseenBattle, IsCaughtUpToAboutTheSameResult)
{
    constexpr std::int32_t runs = 4;
    std::int32_t areasBehind = 0;
    for (std::int32_t seed = 1; seed <= runs; ++seed) {
        const Result seen = PlayOn(false, seed), caughtUp = PlayOn(true, seed);
        areasBehind += seen.area - caughtUp.area;
        EXPECT_TRUE(caughtUp.gold > seen.gold / 20 && caughtUp.gold < seen.gold * 2)
            << caughtUp.gold.ToString() << " and " << seen.gold.ToString();
    }
    EXPECT_NEAR(areasBehind / double(runs), 0, 5);
}
