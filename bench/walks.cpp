// One adventure after the other, with the account that one has by then: favor is spent on blessings and gems on chests.
// Prints how long each took, where it stood still, and what it left.
//
//     bench_walks [SEED [ADVENTURE…]]     without ADVENTURE the first weeks of a player; 9001 is one, 9001.2 the same
//                                         for the second patron
//     bench_walks SEED days               two weeks of 45 minutes an evening
//     bench_walks SEED walls              how long the first road's area 75 takes, and what leads round its walls
#include "base/number.h"
#include "base/singleton.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "playserver/adventures.h"
#include "playserver/calls.h"
#include "playserver/details.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"
#include "tests/support/battle/sensible_player.h"

#include <cstdio>
#include <map>

using namespace playserver;

namespace
{

constexpr double clicks = 1;
constexpr std::int32_t standsStillAfter = 5 * 60, goesHomeAfter = 20 * 60, mostWalks = 10;
constexpr std::int64_t firstAdventure = 9001, silverChest = 1, fenn = 1012;

void PlayerAsks(World& world, Account& account, std::string_view call, std::string_view form)
{
    Request request;
    request.Read(form);
    Visit visit(request, world, &account);
    FindCall(call)->handler(visit);
    if (auto changed = visit.TakeChanges())
        account = *std::move(changed);
}

// As often as the server lets one.
std::int32_t AskUntilDenied(World& world, Account& account, std::string_view call, std::string_view form)
{
    for (std::int32_t count = 0;; ++count)
        try {
            PlayerAsks(world, account, call, form);
        } catch (const Denial&) {
            return count;
        }
}

// Patrons and their perks, silver chests for the other gems, and everything opened.
std::int32_t SpendGems(World& world, Account& account)
{
    for (const Json& patron : Items(world.definitions.Records("patron")))
        AskUntilDenied(world, account, "unlockpatron", base::Concat("patron_id=", NumberOf(patron, "id"_sym)));
    for (const Json& perk : Items(world.definitions.Records("patron_perk")))
        AskUntilDenied(world, account, "purchasepatronperk", base::Concat("patron_perk_id=", NumberOf(perk, "id"_sym)));
    constexpr double forPatrons = 300; // the dearest costs as much
    while (account.details.Read("red_rubies"_sym, 0.0) >= forPatrons + 50)
        PlayerAsks(world, account, "buysoftcurrencychest", "chest_type_id=1&count=1");
    std::int32_t opened = 0;
    for (const Json& type : Items(world.definitions.Records("chest_type")))
        for (Json& count = ChestCount(account, NumberOf(type, "id"_sym)); count.To<std::int64_t>(0) > 0; ++opened) {
            Gain(count, -1);
            OpenChest(world, account, type, 0);
        }
    return opened;
}

// Favor helps unspent, too: no blessing may cost more than a tenth of the purse, but for the first few.
void BuyBlessings(World& world, Account& account, std::int64_t currency)
{
    constexpr double always = 10;
    const auto held = [&] {
        return FindRecord(account.details["reset_currencies"_sym], "currency_id"_sym, currency)
            ->Read("current_amount"_sym, 0.0);
    };
    for (bool bought = true; bought;) {
        bought = false;
        for (const Json& blessing : Items(world.definitions.Records("reset_upgrade"))) {
            Account after = account;
            const double before = held();
            try {
                PlayerAsks(world, after, "purchaseresetupgrade",
                    base::Concat("reset_upgrade_ids=[", NumberOf(blessing, "id"_sym), "]"));
            } catch (const Denial&) {
                continue;
            }
            std::swap(account, after);
            if (bought = before - held() <= std::max(always, before / 10); bought)
                break;
            std::swap(account, after);
        }
    }
}

struct Run {
    std::int32_t seconds = 0, area = 0, defeats = 0;
    std::string walls, bosses;
};

std::int32_t GoalOf(const Json& adventure, std::int64_t patron)
{
    const Json& ofPatron = adventure["patron_objectives"_sym][std::string_view(std::to_string(patron))]["1"];
    for (const Json& objective : Items(patron ? ofPatron : adventure["objectives"_sym]))
        if (objective.Has("area"_sym))
            return std::int32_t(NumberOf(objective, "area"_sym));
    return 0;
}

// The heroes who take part: the first of each seat, but for one whom the player prefers.
std::vector<std::int32_t> ChooseHeroes(const World& world, const Account& account, std::int64_t preferred)
{
    const std::int64_t walksFor = NumberOf(account.parties.front().details, "current_patron_id"_sym);
    const Json& patron = world.definitions.Find("patron", walksFor);
    std::map<std::int64_t, std::int32_t> seats;
    for (const Json& hero : Items(account.details["heroes"_sym])) {
        const std::int64_t id = NumberOf(hero, "hero_id"_sym);
        const Json& definition = world.definitions.Find("hero", id);
        if (!hero.Read("owned"_sym, false) || !definition.Read("is_available"_sym, false)
            || !Admits(patron, definition))
            continue;
        const auto [seat, isFirst] = seats.emplace(NumberOf(definition, "seat_id"_sym), id);
        if (!isFirst && id == preferred)
            seat->second = std::int32_t(id);
    }
    std::vector<std::int32_t> heroes;
    for (const auto& [seat, hero] : seats)
        heroes.push_back(hero);
    return heroes;
}

struct Way {
    std::int32_t goal = 0; // the area to complete
    std::int64_t preferred = 0; // a hero
    Specializations specializations = Specializations::ForOneself;
    std::int32_t patience = goesHomeAfter; // so many seconds in one area
    std::int32_t evening = std::numeric_limits<std::int32_t>::max(); // so many seconds altogether
    std::int32_t away = 0; // and then the game is closed for so many
};

void CatchUp(BattleRunner& battle, std::int32_t seconds)
{
    battle.BeginCatchUp(seconds);
    const game::OfflineProgressHandlerV2& handler = *battle.Party().OfflineHandler();
    while (handler.OfflineTimeSimulated() < handler.OfflineTimeRequested())
        battle.Run(10, 0.2);
    battle.Run(1, 0.2);
}

// Writes heroes and gold to the account, as the game's save does.
void Save(const BattleRunner& battle, Account& account)
{
    for (Json& record : ListAt(account.details, "heroes"_sym)) {
        game::Hero& hero = battle.GetHero(std::int32_t(NumberOf(record, "hero_id"_sym)));
        Json::List upgrades;
        for (const game::UpgradeDef* const upgrade : hero.GetPurchasedUpgrades(battle.Party()))
            upgrades.emplace_back(upgrade->ID);
        record.Set("level"_sym, hero.Level());
        record.Set("upgrades"_sym, std::move(upgrades));
        record.Set("game_instance_id"_sym, hero.Level() > 0 ? 1 : 0);
    }
    const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    Json& party = account.parties.front().details;
    party.Set("gold"_sym, campaign.Gold().ToString());
    party.Set("click_level"_sym, battle.Party().ClickLevel);
    party.Set("current_area"_sym, campaign.HighestAvailableAreaLevel());
    party.Set("highest_area"_sym, campaign.HighestAvailableAreaLevel());
    At(party, "stats"_sym).Set("gold_gained"_sym, battle.Party().StatHandler().GoldGained.ToString());
}

Run Walk(std::int32_t seed, const World& world, Account& account, const Way& way)
{
    BattleRunner battle(seed);
    battle.Logs = false;
    battle.UseDemoContent();
    const Json all = UserDetails(world, account, 1);
    Json details; // without what only shows
    for (const base::Symbol key : {"heroes"_sym, "loot"_sym, "reset_currencies"_sym, "reset_upgrade_levels"_sym,
             "patrons"_sym, "patron_perks"_sym, "event_details"_sym, "game_instances"_sym})
        details.Set(key, all[key]);
    const std::vector<std::int32_t> heroes = ChooseHeroes(world, account, way.preferred);
    Json formation = Json::List();
    for (const std::int32_t hero : heroes)
        formation.Append(hero);
    for (Json& hero : ListAt(details, "heroes"_sym))
        if (std::ranges::find(heroes, std::int32_t(NumberOf(hero, "hero_id"_sym))) != heroes.end())
            hero.Set("game_instance_id"_sym, 1);
    Json& party = ListAt(details, "game_instances"_sym).front();
    party.Set("formation"_sym, std::move(formation));
    const std::string text = details.Write();
    battle.Define(R"({"game_rule_defines": [{"id": 6, "rule": {"use": true, "max_ticks_per_step": 24000000}}]})");
    game::GameSettings::Instance().BetterOfflineGold = true; // as the start of the game reads it
    battle.Begin({.watched = true, .blind = true, .account = text});
    battle.Party().StatHandler().InitActive();

    const auto player = base::New<SensiblePlayer>(battle, heroes, way.specializations);
    const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    Run run;
    for (std::int32_t since = 0; run.seconds - since < way.patience && run.seconds < way.evening;) {
        player->PlaySecond(clicks);
        ++run.seconds;
        const std::int32_t area = campaign.HighestAvailableAreaLevel();
        if (area > run.area) {
            if (run.seconds - since >= standsStillAfter)
                run.walls += base::Concat(" ", run.area, " (", (run.seconds - since) / 60, " min)");
            run.area = area;
            since = run.seconds;
            if (area > way.goal)
                break;
        }
    }
    run.defeats = player->Defeats();
    run.bosses = player->SecondsWithBosses();
    if (way.away > 0) {
        CatchUp(battle, way.away);
        run.area = campaign.HighestAvailableAreaLevel();
    }
    Save(battle, account);
    return run;
}

// Walks, and tells the account as the game's saves would.
Run WalkAndSave(std::int32_t seed, World& world, Account& account, const Json& adventure, const Way& way)
{
    if (account.parties.front().Adventure() != NumberOf(adventure, "id"_sym))
        Begin(world, account, account.parties.front(), adventure);
    Run run = Walk(seed, world, account, way);
    base::AnySingleton::DropAll();
    base::Object::Sweep();

    constexpr std::int64_t gemsOfBoss = 10;
    constexpr std::int64_t lastWithLoot = 50;
    Json& last = LastBossWithChest(account, NumberOf(adventure, "id"_sym));
    for (std::int64_t boss = last.To<std::int64_t>(0) + 5; boss < run.area && boss <= lastWithLoot; boss += 5) {
        last = boss;
        Gain(ChestCount(account, silverChest), 1);
        Gain(At(account.details, "red_rubies"_sym), gemsOfBoss);
    }
    return run;
}

struct Return {
    bool isCompleted;
    double favor; // of any kind
};

Return GoHome(World& world, Account& account)
{
    const auto earned = [&] {
        double sum = 0;
        for (const Json& purse : Items(account.details["reset_currencies"_sym]))
            sum += purse.Read("total_earned"_sym, 0.0);
        return sum;
    };
    const double before = earned();
    const Json told = Reset(world, account, account.parties.front());
    const double favor = earned() - before;
    BuyBlessings(world, account, 1);
    return {told.Read("objective_completed"_sym, false), favor};
}

// Whether it was completed; whoever stands still for too long goes home, and has more favor the next time.
bool Play(std::int32_t seed, World& world, Account& account, const Json& adventure, std::int64_t patron)
{
    account.parties.front().details.Set("current_patron_id"_sym, patron);
    const Run run = WalkAndSave(seed, world, account, adventure, {.goal = GoalOf(adventure, patron)});
    const Return home = GoHome(world, account);
    const std::int32_t chests = SpendGems(world, account);
    std::printf("%5lld.%lld %-32s %4d min  area %3d  %3d defeats  +%.0f favor  %3d chests  bosses%s s%s%s\n",
        (long long)(NumberOf(adventure, "id"_sym)), (long long)(patron),
        adventure.Read("name"_sym, std::string()).c_str(), run.seconds / 60, run.area, run.defeats, home.favor, chests,
        run.bosses.c_str(), run.walls.empty() ? "" : " stood still at", run.walls.c_str());
    return home.isCompleted;
}

// An adventure, and for which patron: "9001.2" is the first one for the second patron.
struct Errand {
    explicit Errand(double written)
        : adventure(std::int64_t(written)),
          patron(std::llround((written - double(adventure)) * 10))
    {
    }

    std::int64_t adventure, patron;
};

// Two weeks of somebody who plays for 45 minutes each evening. A line a day: from which area to which each adventure
// went, what favor it left, and where the party is the next evening.
void PlayTwoWeeks(std::int32_t seed, World& world)
{
    constexpr std::int32_t evening = 45 * 60, day = 24 * 3600, days = 14;
    constexpr double plan[] = {
        firstAdventure, 9401, 912, 9002, 9101, 9003, 9001.1, 9402, 9102, 9001.2, 9001.3, 9002.1, 9002.2, 9002.3, 9403};
    Account account = NewAccount(world, "bench");
    const auto party = [&]() -> Party& { return account.parties.front(); }; // another object after each call
    const double* next = plan;
    for (std::int32_t date = 1; date <= days && next != std::end(plan); ++date) {
        std::printf("day %2d:", date);
        for (std::int32_t left = evening; left > 0 && next != std::end(plan);) {
            const Errand errand(*next);
            const Json& adventure = world.definitions.Find("adventure", errand.adventure);
            const std::int32_t goal = GoalOf(adventure, errand.patron);
            const std::int64_t from = NumberOf(party().details, "highest_area"_sym);
            party().details.Set("current_patron_id"_sym, errand.patron);
            if (from <= goal)
                left -= WalkAndSave(seed++, world, account, adventure, {.goal = goal, .evening = left}).seconds;
            const std::int64_t to = NumberOf(party().details, "highest_area"_sym);
            std::printf("  %g from %lld to %lld", *next, (long long)(from), (long long)(to));
            if (to <= goal && left <= 0)
                break;
            std::printf("%s, +%.0f", to > goal ? ", done" : "", GoHome(world, account).favor);
            next += to > goal;
            SpendGems(world, account);
        }
        if (const Json& adventure = world.definitions.Find("adventure", party().Adventure()); !adventure.IsNothing())
            std::printf("  at home to %d",
                WalkAndSave(seed++, world, account, adventure, {.evening = 0, .away = day - evening}).area);
        std::printf("\n");
    }
}

void GoRoundWalls(std::int32_t seed, World& world)
{
    constexpr std::int32_t goal = 75, hours = 4;
    const Json& road = world.definitions.Find("adventure", firstAdventure);
    const auto tell = [&](std::string_view how, Account account, const Way& way) {
        const Run run = WalkAndSave(seed, world, account, road, way);
        std::printf("%-48s %3d min, %2d defeats%s%s\n", std::string(how).c_str(), run.seconds / 60, run.defeats,
            run.walls.empty() ? "" : ", stood still at", run.walls.c_str());
        return account;
    };
    const Account fresh = NewAccount(world, "bench");
    const Way waiting{.goal = goal, .patience = hours * 3600};
    Way way = waiting;
    tell("buys and waits", fresh, way);
    way.specializations = Specializations::ForAll;
    tell("specializations that help everybody", fresh, way);
    way = waiting;
    way.preferred = fenn;
    Account other = fresh;
    FindRecord(At(other.details, "heroes"_sym), "hero_id"_sym, fenn)->Set("owned"_sym, 1);
    tell("Fenn in Tamsin's seat", std::move(other), way);
    other = fresh;
    ChestCount(other, silverChest) = 20;
    SpendGems(world, other);
    tell("equipment from 20 silver chests", std::move(other), waiting);
    way = waiting;
    way.patience = 10 * 60;
    other = tell("goes home after ten minutes before a wall", fresh, way);
    GoHome(world, other);
    tell("and walks again, with what that brought", std::move(other), waiting);
}

}

int main(int count, char** arguments)
{
    std::setbuf(stdout, nullptr);
    count = int(std::find_if(arguments, arguments + count, // tools/bench adds switches for other benchmarks
                    [](std::string_view argument) { return argument.starts_with("--"); })
        - arguments);
    const std::int32_t seed = count > 1 ? std::int32_t(base::ParseReal(arguments[1]).value_or(42)) : 42;
    const std::string_view mode = count > 2 ? arguments[2] : "";
    World world;
    std::string error;
    if (!world.definitions.Load("content/tables", error) || !world.hidden.Load("content/tables/server", error)) {
        std::printf("%s\n", error.c_str());
        return 1;
    }
    if (mode == "days" || mode == "walls") {
        (mode == "days" ? PlayTwoWeeks : GoRoundWalls)(seed, world);
        return 0;
    }
    std::vector<double> adventures{firstAdventure, 9401, 912, 9002, 9003, 9101, 9111, 9001.1};
    if (count > 2)
        adventures.clear();
    for (int i = 2; i < count; ++i)
        adventures.push_back(base::ParseReal(arguments[i]).value_or(0));
    Account account = NewAccount(world, "bench");
    for (const double one : adventures) {
        const Errand errand(one);
        const Json& adventure = world.definitions.Find("adventure", errand.adventure);
        if (errand.patron > 0 && !IsUnlocked(account, errand.patron)) {
            std::printf("patron %lld isn't won over by then\n", (long long)(errand.patron));
            continue;
        }
        for (std::int32_t walk = 0; walk < mostWalks && !Play(seed + walk, world, account, adventure, errand.patron);
             ++walk) { }
    }
}
