// Two needs of the catch-up: the same battle again for the same seed, and passes that ask for no memory.
#include "base/memory.h"
#include "base/singleton.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "tests/support/battle/battle_runner.h"

#include <gtest/gtest.h>

using namespace base::literals;

namespace
{

constexpr std::int32_t level = 400; // all upgrades are bought

void Begin(BattleRunner& battle, bool watched, std::int32_t area = 1)
{
    battle.UseDemoContent();
    BattleRunner::Start party{.area = area, .watched = watched};
    for (std::int32_t id = 1001; id <= 1010; ++id) {
        party.heroes.push_back({.id = id, .level = level});
        for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
            if (upgrade.Read("hero_id"_sym, 0) == id && upgrade.Read("required_level"_sym, 0) <= level)
                party.heroes.back().upgrades.push_back(upgrade.Read("id"_sym, 0));
    }
    battle.Begin(party);
}

std::string Play(bool watched)
{
    std::string log;
    {
        BattleRunner battle;
        Begin(battle, watched, 70); // so far that crowds stand side by side, and many strike in one pass
        battle.Run(200, 0.2);
        log = battle.TakeLog();
    }
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return log;
}

}

TEST(Battle, RepeatsItselfForTheSameSeed)
{
    for (const bool watched : {false, true})
        EXPECT_TRUE(Play(watched) == Play(watched)) << watched;
}

// A new area asks for some memory, and so does a monster that comes late or an ability that begins or ends. Passes in
// which nothing of that happens ask for none.
TEST(Battle, AsksForNoMemoryOnceItIsWarm)
{
    constexpr int passes = 1000;
    BattleRunner battle;
    battle.Logs = false;
    Begin(battle, false);
    battle.Run(600, 0.2);
    const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    std::size_t inAreas = 0, betweenAreas = 0;
    std::size_t areas = 0;
    for (int i = 0; i < passes; ++i) {
        const std::int32_t area = campaign.CurrentAreaID();
        const std::size_t before = base::Allocations();
        battle.Run(0.2, 0.2);
        const std::size_t asked = base::Allocations() - before;
        const bool isNewArea = campaign.CurrentAreaID() != area;
        (isNewArea ? betweenAreas : inAreas) += asked;
        areas += isNewArea;
    }
    EXPECT_LT(inAreas, passes / 3u);
    EXPECT_LE(betweenAreas, areas * 40);
}
