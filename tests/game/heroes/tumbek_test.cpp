/*
 * Checks a tally of kills, kept by tag in the stat handler of the UserData singleton, and the
 * damage bonus that the handler makes of it. Kill() brings in a monster with 1 health and strikes
 * it, and Kills() reads the tally back. The watched fixture counts real kills one at a time. The
 * unwatched one also lets the tally grow by estimate, through CatchUp and the event for areas
 * completed offline.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/heroes/tumbek/tumbek_lifelong_enemies_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tumbek : HeroArena {
    explicit Tumbek(bool watched = true)
        : HeroArena("tumbek", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched}),
          enemies(*ActiveEffectKeyHandler::GetHandler<TumbekLifelongEnemiesHandler>(&hero))
    {
    }

    static std::uint32_t Kills(Symbol tag) { return UserData::Instance().StatHandler().TumbekLifelongEnemies.Get(tag); }
    void Kill()
    {
        Hit(Come({900, 450}, 1), 10);
        Run(1);
    }

    TumbekLifelongEnemiesHandler& enemies;
};

struct TumbekAway : Tumbek {
    TumbekAway() : Tumbek(false) { }
};

}

TEST_F(Tumbek, HatesWhatHeKills)
{
    Monster& crab = Come({900, 450});
    UserData::Instance().StatHandler().TumbekLifelongEnemies["drow"_sym] = 5; // aberrations
    Kill();
    EXPECT_EQ(Kills("beast"_sym), 1);
    // Both tags add to one bonus: (1 + 5) kills at 2% each make 12.
    EXPECT_EQ(enemies.GetTotalBonusPercentOverAllBuffs(), 12);
    EXPECT_EQ(
        enemies.GetDescription(false), "Base Value: 2%\nBeast: 1 Kill = +2% Damage\nAberration: 5 Kills = +10% Damage");

    const Ref<Effect> more = Grant(91361);
    Kill();
    // While the granted effect is on, one kill counts as five, so 1 + 5 = 6.
    EXPECT_EQ(Kills("beast"_sym), 6);
    EXPECT_EQ(enemies.GetTotalBonusPercentOverAllBuffs(), 22);
    more->UnApplyDestroy();
    crab.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(Kills("beast"_sym), 6) << "not he has killed it";
}

TEST_F(TumbekAway, KillsAreEstimated)
{
    Kill();
    Kill();
    EXPECT_EQ(Kills("beast"_sym), 2);
    enemies.CatchUp({Party().GetActiveCampaignData(), 1, 1, 100, 10});
    // Catching up adds 20 to the two real kills.
    EXPECT_EQ(Kills("beast"_sym), 22);
    Party().Events().FireOfflineAreasCompleted(1, 3, 2);
    EXPECT_EQ(Kills("beast"_sym), 22 + 50) << "25 in each area";
    Party().Events().FireOfflineAreasCompleted(3, 5, 2);
    EXPECT_EQ(Kills("beast"_sym), 72) << "none since then";
    EXPECT_EQ(enemies.GetTotalBonusPercentOverAllBuffs(), 144);
}
