/*
 * Plays a campaign on a BattleRunner: PlaySecond moves the battle on, clicks, queues ultimates
 * against bosses and now and then spends gold. Meanwhile three campaign events call back into the
 * player and keep the damage sums, the defeats, the boss times and the news, which the test reads
 * between seconds. Heroes' levels are bought through Raise, which also takes the upgrades that the
 * new level opens. Gold, levels and prices are asked of the campaign each time, so one purchase
 * counts in the decision about the next.
 */
#include "tests/support/battle/sensible_player.h"

#include "base/bind.h"
#include "base/number.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"

#include <map>
#include <ranges>

using namespace game;

SensiblePlayer::SensiblePlayer(BattleRunner& battle, std::vector<std::int32_t> heroes, Specializations specializations)
    : battle(battle),
      heroes(std::move(heroes)),
      specializations(specializations)
{
    ActiveCampaignEventDispatcher& events = battle.Party().Events();
    events.AreaFailed.Add(Bind<&SensiblePlayer::AreaFailed>(this));
    events.MonsterDamaged.Add(Bind<&SensiblePlayer::MonsterDamaged>(this));
    events.AreaCompleted.Add(Bind<&SensiblePlayer::AreaCompleted>(this));
}

void SensiblePlayer::PlaySecond(double clicks, std::int32_t secondsBetweenPurchases)
{
    constexpr double step = 0.1;
    constexpr std::int32_t passes = 10;
    for (std::int32_t pass = 0; pass < passes; ++pass) {
        battle.Run(step, step);
        // The fraction of a click is carried over. With 2.5 clicks a second each step adds 0.25,
        // so clicks fall in the fourth and eighth step, and the 0.5 left goes into the next
        // second.
        for (clicksDue += clicks * step; clicksDue >= 1; --clicksDue)
            Click();
    }
    UseUltimates();
    // Counts over the player's whole life, not per call: with 15 it buys after the 15th and the
    // 30th second. The interval must not be 0, as it divides.
    if (++seconds % secondsBetweenPurchases == 0)
        Buy();
}

double SensiblePlayer::TakeShareOfClicks()
{
    // With no damage the share is 0 instead of a division by zero. With 500 in all and 100 of it
    // clicked it is 0.2, and both sums begin again at zero.
    const double share = all > Quad() ? double(std::exchange(clicked, {}) / all) : 0;
    all = {};
    return share;
}

// --- What happens

void SensiblePlayer::AreaFailed(ActiveCampaignData&, AreaLevel& area)
{
    Tell(base::Concat("beaten in area ", area.Level()));
    ++defeats;
    // The next attempt at the boss is timed from its own first hit, without the time of the lost
    // one.
    bossMet.reset();
}

void SensiblePlayer::MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad taken, IEffectSource* source)
{
    all += taken;
    // Damage counts as clicked when it has no source or its source is no hero.
    if (!source || !source->AsHero())
        clicked += taken;
    // The clock starts at the first damage to a boss, not when it appears; later hits leave the
    // start alone.
    if (monster.Def().Boss && !bossMet)
        bossMet = battle.Now();
}

void SensiblePlayer::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    // Only an area above the last one noted is told, so beating an old boss again adds nothing to
    // the times.
    if (bossMet && area.Level() > lastBoss) {
        const std::string seconds = base::FormatNumber(battle.Now() - *bossMet, "0");
        Tell(base::Concat("boss ", area.Level(), " in ", seconds, " s"));
        secondsWithBosses += base::Concat(" ", seconds);
        lastBoss = area.Level();
    }
    bossMet.reset();
}

void SensiblePlayer::Tell(std::string_view what)
{
    news += base::Concat(news.empty() ? "" : "; ", what);
}

// --- What the player does

void SensiblePlayer::Click()
{
    Area& area = battle.Party().Controller()->GetArea();
    // Goes over a copy, whose Ref holds the monster while the click is handled, whatever becomes
    // of the area's own list. One click goes to the first monster that can take it; if there is
    // none, the click is used up all the same.
    for (const base::Ref<Monster>& monster : std::vector(area.ActiveMonsters()))
        if (monster->IsAlive() && monster->HasHealth() && !monster->Transitioning())
            return area.MonsterClicked(*monster, false);
}

// A boss gets them all.
void SensiblePlayer::UseUltimates()
{
    const auto meetsBoss = [](const Monster* monster) { return monster->IsAlive() && monster->Def().Boss; };
    if (!std::ranges::any_of(battle.Party().Controller()->GetArea().ActiveMonsters(), meetsBoss))
        return;
    for (const std::int32_t id : heroes) {
        const Hero& hero = battle.GetHero(id);
        // Ready alone isn't enough: an attack already queued is passed over, as this runs every
        // second while the boss lives.
        if (AttackDef* const ultimate = hero.UltimateAttack();
            hero.Slot() && hero.Alive() && ultimate && ultimate->Ready() && !ultimate->Queued)
            ultimate->Queue();
    }
}

// Buys new heroes, then the next upgrades from the cheapest on, then levels for a quarter of the gold that is left.
void SensiblePlayer::Buy()
{
    // The limit for click levels is fixed by the gold at the start: with 1000, levels are bought
    // as long as the next costs less than 50, however much has been spent by then.
    const Quad gold = Campaign().Gold();
    while (Campaign().FutureClickLevelCost(1) < gold / 20 && Campaign().BuyClickLevels(1)) { }
    // BuyHero is asked again after each upgrade, so an upgrade is bought only when no new hero can
    // be.
    while (BuyHero() || BuyUpgrade()) { }
    // The last heroes of the list come first. The limit sinks with the gold: of 1000 a level for
    // 240 is bought, and the next must then cost less than 190.
    for (const std::int32_t id : std::ranges::reverse_view(heroes))
        while (Stands(id) && Price(id, 1) < Campaign().Gold() / 4)
            Raise(id, 1);
    // Comes after the purchases, so the party enters the highest area with its new levels.
    if (Campaign().CurrentAreaID() < Campaign().HighestAvailableAreaLevel())
        battle.Party().Controller()->SetActiveAreaByID(Campaign().HighestAvailableAreaLevel(), true);
}

bool SensiblePlayer::BuyHero()
{
    if (battle.Party().Controller()->GetFormation().IsFull())
        return false;
    // Level 0 marks a hero not yet bought. One who is too dear doesn't hold up those behind him in
    // the list. Each call buys one at most, since the formation may be full afterwards.
    for (const std::int32_t id : heroes)
        if (Levels(id) == 0 && Price(id, 1) <= Campaign().Gold() && Raise(id, 1)) {
            Tell(base::Concat("+ ", battle.GetHero(id).Def().Name()));
            return true;
        }
    return false;
}

bool SensiblePlayer::BuyUpgrade()
{
    std::int32_t best = 0, levels = 0;
    // Begins with all the gold, so the first candidate need only be affordable, and each one taken
    // lowers the bar. With 500 gold and prices of 300, 400 and 200 the first is taken, the second
    // passed over, and the third wins. At equal prices the later hero wins.
    Quad price = Campaign().Gold();
    for (const std::int32_t id : heroes) {
        const std::int32_t next = NextUpgrade(id);
        if (next == 0 || !Stands(id) || Price(id, next - Levels(id)) > price)
            continue;
        best = id;
        levels = next - Levels(id);
        price = Price(id, levels);
    }
    return best > 0 && Raise(best, levels);
}

std::int32_t SensiblePlayer::NextUpgrade(std::int32_t hero) const
{
    std::int32_t next = 0;
    // Looks for the lowest required level above the hero's own, in whatever order the definitions
    // stand: at level 10, upgrades for 5, 20 and 15 give first 20, then 15.
    for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items())
        if (const auto level = upgrade.Read("required_level"_sym, 0);
            upgrade.Read("hero_id"_sym, 0) == hero && level > Levels(hero) && (next == 0 || level < next))
            next = level;
    return next;
}

bool SensiblePlayer::Raise(std::int32_t id, std::int32_t levels)
{
    Hero& hero = battle.GetHero(id);
    const std::int32_t before = hero.Level();
    hero.BulkLevelUp(battle.Party(), levels, true, false, true);
    // Must follow the levelling, because TakeUpgrades goes by the level reached. The result
    // compares levels, so Buy's first loop ends when a purchase raises nothing.
    TakeUpgrades(hero);
    return hero.Level() > before;
}

// Takes the last of several specializations, which is for the hero's own damage, or with ForAll one for everybody.
void SensiblePlayer::TakeUpgrades(Hero& hero)
{
    // Upgrades of one hero with the same required level are alternatives, of which one is kept.
    // The map's order unlocks them from the lowest level up.
    std::map<std::int32_t, const base::Json*> byLevel;
    const auto isForAll
        = [](const base::Json& upgrade) { return upgrade.Read("effect"_sym, std::string()).starts_with("global_"); };
    for (const base::Json& upgrade : battle.Definitions()["upgrade_defines"_sym].Items()) {
        const std::int32_t level = upgrade.Read("required_level"_sym, 0);
        if (upgrade.Read("hero_id"_sym, 0) != hero.Def().ID || level > hero.Level())
            continue;
        const base::Json*& chosen = byLevel[level];
        // ForOneself lets each later alternative replace the one before. ForAll stops at the first
        // global one, and takes the last if none is global: of own, global, global the former gets
        // the third, the latter the second.
        if (!chosen || specializations == Specializations::ForOneself || !isForAll(*chosen))
            chosen = &upgrade;
    }
    for (const auto& [level, upgrade] : byLevel) {
        const std::int32_t id = upgrade->Read("id"_sym, 0);
        // Every Raise goes through all levels reached so far, so what was taken earlier is skipped
        // and told only once.
        if (hero.IsUpgradePurchased(id))
            continue;
        hero.UnlockUpgrade(id, battle.Party());
        if (upgrade->Read("effect"_sym, std::string()) == "set_ultimate_attack")
            Tell(base::Concat("ultimate of ", hero.Def().Name()));
        else if (upgrade->Has("specialization_name"_sym))
            Tell(base::Concat("specialization of ", hero.Def().Name()));
        else if (upgrade->Has("tip_text"_sym))
            Tell(base::Concat("ability of ", hero.Def().Name()));
    }
}

ActiveCampaignData& SensiblePlayer::Campaign() const
{
    return battle.Party().GetActiveCampaignData();
}

bool SensiblePlayer::Stands(std::int32_t hero) const
{
    return battle.GetHero(hero).Slot();
}

std::int32_t SensiblePlayer::Levels(std::int32_t hero) const
{
    return battle.GetHero(hero).Level();
}

// For that many levels on top of the present one, under the campaign's current rules.
Quad SensiblePlayer::Price(std::int32_t hero, std::int32_t levels) const
{
    return battle.GetHero(hero).FutureLevelCost(levels, *Campaign().CurrentRules());
}
