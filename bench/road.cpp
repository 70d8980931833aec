// The first hours of a new player, who looks at the gold every 15 seconds, buys sensibly, and keeps ultimate attacks
// for bosses. Prints minute by minute how far the party is, what opened, how long bosses took, and how much of the
// damage came from clicks; at the end, what a night away brings.
//
//     bench_road [MINUTES] [CLICKS A SECOND]
#include "base/bind.h"
#include "base/number.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/support/battle/battle_runner.h"

#include <cstdio>

using namespace game;

namespace
{

constexpr double step = 0.1;
constexpr std::int32_t firstHero = 1001, lastHero = 1010, secondsBetweenPurchases = 15;

// What happens between two lines.
class Watcher : public base::Object
{
public:
    explicit Watcher(BattleRunner& battle) : battle(battle)
    {
        ActiveCampaignEventDispatcher& events = battle.Party().Events();
        events.AreaFailed.Add(Bind<&Watcher::AreaFailed>(this));
        events.MonsterDamaged.Add(Bind<&Watcher::MonsterDamaged>(this));
        events.MonsterKilledPreDeactivate.Add(Bind<&Watcher::MonsterKilled>(this));
    }

    void Tell(std::string_view what) { news += base::Concat(news.empty() ? "" : "; ", what); }
    std::string TakeNews() { return std::exchange(news, {}); }
    double TakeShareOfClicks()
    {
        const double share = all > Quad() ? double(std::exchange(clicked, {}) / all) : 0;
        all = {};
        return share;
    }

private:
    void AreaFailed(ActiveCampaignData&, AreaLevel& area)
    {
        Tell(base::Concat("beaten in area ", area.Level()));
        bossMet.reset();
    }
    void MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad taken, IEffectSource* source)
    {
        all += taken;
        if (!source || !source->AsHero())
            clicked += taken;
        if (monster.Def().Boss && !bossMet)
            bossMet = battle.Now();
    }
    void MonsterKilled(ActiveCampaignData& campaign, Monster& monster)
    {
        if (!monster.Def().Boss || !bossMet)
            return;
        const std::int32_t area = campaign.CurrentAreaID();
        if (area == campaign.HighestAvailableAreaLevel()) {
            Tell(base::Concat("boss ", area, " in ", base::FormatNumber(battle.Now() - *bossMet, "0"), " s"));
            // The play server's reward for a boss.
            campaign.AddGold(battle.Party().StatHandler().GoldGained / 20, true);
        }
        bossMet.reset();
    }

    BattleRunner& battle;
    std::string news;
    std::optional<double> bossMet;
    Quad all, clicked;
};

class Player
{
public:
    Player(BattleRunner& battle, Watcher& watcher) : battle(battle), watcher(watcher) { }

    // Whoever is new, then the next upgrades from the cheapest on, then levels for a quarter of what is left.
    void Buy()
    {
        const Quad gold = Campaign().Gold();
        while (Campaign().FutureClickLevelCost(1) < gold / 20 && Campaign().BuyClickLevels(1)) { }
        while (BuyHero() || BuyUpgrade()) { }
        for (std::int32_t id = lastHero; id >= firstHero; --id)
            while (Levels(id) > 0 && Price(id, 1) < Campaign().Gold() / 4)
                Raise(id, 1);
        if (Campaign().CurrentAreaID() < Campaign().HighestAvailableAreaLevel())
            battle.Party().Controller()->SetActiveAreaByID(Campaign().HighestAvailableAreaLevel(), true);
    }

private:
    ActiveCampaignData& Campaign() const { return battle.Party().GetActiveCampaignData(); }
    std::int32_t Levels(std::int32_t hero) const { return battle.GetHero(hero).Level(); }
    Quad Price(std::int32_t hero, std::int32_t levels) const
    {
        return battle.GetHero(hero).FutureLevelCost(levels, *Campaign().CurrentRules());
    }
    bool Raise(std::int32_t id, std::int32_t levels)
    {
        Hero& hero = battle.GetHero(id);
        const std::int32_t before = hero.Level();
        hero.BulkLevelUp(battle.Party(), levels, true, false, true);
        TakeUpgrades(hero);
        return hero.Level() > before;
    }
    bool BuyHero()
    {
        for (std::int32_t id = firstHero; id <= lastHero; ++id)
            if (Levels(id) == 0 && Price(id, 1) <= Campaign().Gold() && Raise(id, 1)) {
                watcher.Tell(base::Concat("+ ", battle.GetHero(id).Def().Name()));
                return true;
            }
        return false;
    }
    bool BuyUpgrade()
    {
        std::int32_t best = 0, levels = 0;
        Quad price = Campaign().Gold();
        for (std::int32_t id = firstHero; id <= lastHero; ++id) {
            std::int32_t next = 0;
            for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
                if (const auto level = upgrade.Read("required_level"_sym, 0);
                    upgrade.Read("hero_id"_sym, 0) == id && level > Levels(id) && (next == 0 || level < next))
                    next = level;
            if (next == 0 || Levels(id) == 0 || Price(id, next - Levels(id)) > price)
                continue;
            best = id;
            levels = next - Levels(id);
            price = Price(id, levels);
        }
        return best > 0 && Raise(best, levels);
    }
    // Of several to choose from the last: it is the one for damage.
    void TakeUpgrades(Hero& hero)
    {
        std::map<std::int32_t, const base::Json*> byLevel;
        for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
            if (upgrade.Read("hero_id"_sym, 0) == hero.Def().ID
                && upgrade.Read("required_level"_sym, 0) <= hero.Level())
                byLevel[upgrade.Read("required_level"_sym, 0)] = &upgrade;
        for (const auto& [level, upgrade] : byLevel) {
            const std::int32_t id = upgrade->Read("id"_sym, 0);
            if (hero.IsUpgradePurchased(id))
                continue;
            hero.UnlockUpgrade(id, battle.Party());
            if (upgrade->Read("effect"_sym, std::string()) == "set_ultimate_attack")
                watcher.Tell(base::Concat("ultimate of ", hero.Def().Name()));
            else if (upgrade->Has("specialization_name"_sym))
                watcher.Tell(base::Concat("specialization of ", hero.Def().Name()));
            else if (upgrade->Has("tip_text"_sym))
                watcher.Tell(base::Concat("ability of ", hero.Def().Name()));
        }
    }

    BattleRunner& battle;
    Watcher& watcher;
};

void Click(BattleRunner& battle)
{
    Area& area = battle.Party().Controller()->GetArea();
    for (const base::Ref<Monster>& monster : std::vector(area.ActiveMonsters()))
        if (monster->IsAlive() && monster->HasHealth() && !monster->Transitioning())
            return area.MonsterClicked(*monster, false);
}

// A boss gets them all.
void UseUltimates(BattleRunner& battle)
{
    const auto meetsBoss = [](const Monster* monster) { return monster->IsAlive() && monster->Def().Boss; };
    if (!std::ranges::any_of(battle.Party().Controller()->GetArea().ActiveMonsters(), meetsBoss))
        return;
    for (std::int32_t id = firstHero; id <= lastHero; ++id) {
        const Hero& hero = battle.GetHero(id);
        if (AttackDef* const ultimate = hero.UltimateAttack();
            hero.Slot() && hero.Alive() && ultimate && ultimate->Ready() && !ultimate->Queued)
            ultimate->Queue();
    }
}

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
    BattleRunner battle;
    battle.Logs = false;
    battle.UseDemoContent();
    // A catch-up may take so many real seconds for an area. Here the clock runs with the game.
    battle.Define(R"({"game_rule_defines": [{"id": 6, "rule": {"use": true, "max_ticks_per_step": 24000000}}]})");
    BattleRunner::Start start{.watched = true, .blind = true};
    for (std::int32_t id = firstHero; id <= lastHero; ++id)
        start.heroes.push_back({.id = id, .level = id == firstHero ? 1 : 0});
    battle.Begin(start);
    GameSettings::Instance().BetterOfflineGold = true; // as the start of the game reads it
    battle.Party().StatHandler().InitActive();
    const auto watcher = base::New<Watcher>(battle);
    Player player(battle, *watcher);
    std::printf("minute area       gold  click's share\n");
    double due = 0;
    for (std::int32_t second = 1; second <= minutes * 60; ++second) {
        for (std::int32_t pass = 0; pass < 10; ++pass) {
            battle.Run(step, step);
            for (due += clicks * step; due >= 1; --due)
                Click(battle);
        }
        UseUltimates(battle);
        if (second % secondsBetweenPurchases == 0)
            player.Buy();
        if (second % 60 == 0) {
            const ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
            std::printf("%6d %4d %10s %13.0f%%  %s\n", second / 60, campaign.HighestAvailableAreaLevel(),
                campaign.Gold().ToString().c_str(), 100 * watcher->TakeShareOfClicks(), watcher->TakeNews().c_str());
        }
    }
    SleepEightHours(battle);
}
