// Thirty days of a player: an evening, a night away, some minutes in the morning, and the day away. Prints a row of a
// Markdown table for each day, with what the player met for the first time. Whoever changes what things cost, pay or
// open can see here what becomes of the month: something should be new every third day.
//
//     bench_month [SEED [PACE]]     PACE is hour or half, the time that the player has a day; without it both
#include "base/number.h"
#include "base/random.h"
#include "base/scoped.h"
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/details.h"
#include "playserver/events.h"
#include "playserver/gates.h"
#include "playserver/patrons.h"
#include "playserver/requirements.h"
#include "playserver/trials.h"
#include "playserver/visit.h"
#include "tests/support/battle/account_walk.h"

#include <cstdio>
#include <set>

using namespace playserver;

namespace
{

constexpr std::int32_t hour = 3600, lastDay = 30;
constexpr std::int64_t firstEvening = 1'704'135'600; // Monday, 2024-01-01, 19:00 UTC
constexpr std::int64_t freePlayAdventure = 9004;
constexpr std::int32_t asFarAsPossible = 10'000;

struct Pace {
    std::string_view name;
    std::int32_t evening, morning; // seconds
    double clicks; // a second
    std::int32_t secondsBetweenPurchases;
};
constexpr Pace paces[] = {
    {"hour", 45 * 60, 15 * 60, 1, 15},
    {"half", 22 * 60, 8 * 60, 0.05, 60},
};

// An adventure that is open, for a patron or behind a time gate if these are set.
struct Errand {
    const Json* adventure;
    std::int64_t patron, gateObjective;
    std::int32_t goal;
};

class Player
{
public:
    Player(std::int32_t seed, World& world, const Pace& pace) : world(world), pace(pace), seed(seed)
    {
        world.clock.Stop(firstEvening);
        account = NewAccount(world, "bench");
        goal = GoalOf(world.definitions.Find("adventure", First().Adventure()), 0);
    }

    void PlayMonth();

private:
    Party& First() { return account.parties.front(); } // another object after each call
    void Play(std::int32_t seconds);
    void LeaveFor(std::int32_t seconds);
    void TakeGifts();
    void GoHome();
    bool BeginNext();
    std::vector<Errand> Errands() const;
    void SendOthers();
    void GatherTokens(std::int32_t seconds);

    void Reach(std::int64_t area);
    void LookRound();
    void Meet(const std::string& what);
    void Print();

    World& world;
    const Pace& pace;
    std::int32_t seed;
    Account account;
    std::int32_t goal = 0;
    std::set<std::pair<std::int64_t, std::int64_t>> putOff; // adventures and patrons that were too hard today
    std::set<std::string> known;
    std::string news;
    std::int64_t highest = 1;
    std::int32_t today = 1, lastNewArea = 1; // days
    std::int32_t errandsDone = 0, lastNews = 1, longestWait = 0;
};

void Player::PlayMonth()
{
    std::printf("\n| day | area | errands done | heroes | wicks | blessings | new |\n|---|---|---|---|---|---|---|\n");
    for (; today <= lastDay; ++today) {
        putOff.clear();
        TakeGifts();
        Play(pace.evening);
        SendOthers();
        LeaveFor(11 * hour);
        Play(pace.morning);
        LeaveFor(13 * hour - pace.evening - pace.morning);
        Print();
    }
    std::printf("\nThe longest wait for something new: %d days\n", std::max(longestWait, lastDay - lastNews));
}

void Player::Play(std::int32_t seconds)
{
    for (std::int32_t left = seconds; left > 0;) {
        if (First().Adventure() == -1 && !BeginNext())
            return;
        const Outcome run = Walk(++seed, world, account, First().id,
            {.goal = goal,
                .evening = left,
                .clicks = pace.clicks,
                .secondsBetweenPurchases = pace.secondsBetweenPurchases});
        left -= run.seconds;
        world.clock.Stop(world.clock.Now() + run.seconds);
        GatherTokens(run.seconds);
        Reach(run.area);
        if (run.area > goal || left > 0)
            GoHome();
        LookRound();
    }
}

void Player::LeaveFor(std::int32_t seconds)
{
    for (std::size_t i = 0; i < account.parties.size(); ++i)
        if (account.parties[i].Adventure() != -1) {
            const Outcome run = Walk(++seed, world, account, account.parties[i].id, {.evening = 0, .away = seconds});
            Reach(run.area);
        }
    world.clock.Stop(world.clock.Now() + seconds);
    GatherTokensAway(world, account, seconds);
    if (First().Adventure() != -1 && NumberOf(First().details, "highest_area"_sym) > goal)
        GoHome();
    LookRound();
}

void Player::GoHome()
{
    const std::pair errand(First().Adventure(), NumberOf(First().details, "current_patron_id"_sym));
    if (::GoHome(world, account, First().id).isCompleted)
        ++errandsDone;
    else
        putOff.insert(errand);
    SpendGems(world, account);
}

// Begins the first errand that the server allows.
bool Player::BeginNext()
{
    for (const Errand& errand : Errands())
        if (Ask(world, account, "setcurrentobjective",
                base::Concat("game_instance_id=", First().id, "&adventure_id=", NumberOf(*errand.adventure, "id"_sym),
                    "&patron_id=", errand.patron, "&time_gate_objective=", errand.gateObjective))) {
            goal = errand.goal;
            if (errand.patron == 0)
                Meet(errand.adventure->Read("name"_sym, std::string()));
            return true;
        }
    return false;
}

// All that can be completed for the first time, the nearest goal first and what was too hard today last; then free
// play. Whoever has come no further for three days rather takes what leads further.
std::vector<Errand> Player::Errands() const
{
    std::vector<Errand> errands;
    for (const Json& adventure : Items(world.definitions.Records("adventure"))) {
        const std::int64_t id = NumberOf(adventure, "id"_sym);
        const bool isFreePlay = NumberOf(adventure, "repeatable"_sym) > 0;
        if (isFreePlay || !IsAvailable(world, account, adventure)
            || world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym))["properties"_sym].Read(
                "is_trials"_sym, false))
            continue;
        if (IsBehindGate(world, adventure)) {
            for (std::int64_t objective = 1; objective < freePlay; ++objective)
                if (IsGateObjectiveOpen(world, account, objective)) {
                    Party party = account.parties.front();
                    party.details.Set("time_gate_objective"_sym, objective);
                    errands.push_back({&adventure, 0, objective, GoalOf(AsPlayed(world, adventure, party), 0)});
                }
            continue;
        }
        if (std::ranges::find(account.completed, id) == account.completed.end())
            errands.push_back({&adventure, 0, 0, GoalOf(adventure, 0)});
        for (const Json& patron : Items(account.details["patrons"_sym])) {
            const std::int64_t who = NumberOf(patron, "patron_id"_sym);
            const Json::List& done = Items(patron["adventures"_sym]);
            if (GoalOf(adventure, who) > 0 && std::ranges::find(done, Json(id)) == done.end())
                errands.push_back({&adventure, who, 0, GoalOf(adventure, who)});
        }
    }
    const auto isPutOff
        = [&](const Errand& errand) { return putOff.contains({NumberOf(*errand.adventure, "id"_sym), errand.patron}); };
    constexpr std::int32_t patience = 3; // days
    const bool wantsNewAreas = today - lastNewArea >= patience;
    std::ranges::stable_sort(errands, {}, [&](const Errand& errand) {
        return std::tuple(isPutOff(errand), wantsNewAreas && errand.goal < highest, errand.goal, errand.patron);
    });
    errands.push_back({&world.definitions.Find("adventure", freePlayAdventure), 0, 0, asFarAsPossible});
    return errands;
}

// Further parties go for free play, with heroes whom the first one has no place for. They get a few minutes a day.
void Player::SendOthers()
{
    constexpr std::int32_t minutes = 5;
    for (std::size_t i = 1; i < account.parties.size(); ++i) {
        const std::int64_t party = account.parties[i].id;
        if (account.parties[i].Adventure() != -1)
            ::GoHome(world, account, party);
        const std::int64_t hero = FirstHero(world, account, account.parties[i]);
        const Json& seat = world.definitions.Find("hero", hero)["seat_id"_sym];
        const bool isNeeded = std::ranges::none_of(Items(account.details["heroes"_sym]), [&](const Json& other) {
            return NumberOf(other, "game_instance_id"_sym) == First().id
                && world.definitions.Find("hero", NumberOf(other, "hero_id"_sym))["seat_id"_sym] == seat;
        });
        if (hero == 0 || isNeeded
            || !Ask(world, account, "setcurrentobjective",
                base::Concat("game_instance_id=", party, "&adventure_id=", freePlayAdventure, "&patron_id=0")))
            continue;
        Walk(++seed, world, account, party,
            {.goal = asFarAsPossible,
                .evening = minutes * 60,
                .clicks = 0,
                .secondsBetweenPurchases = pace.secondsBetweenPurchases});
    }
}

// What can be had for nothing: the basket, the day's vote, a time gate, an event's earlier years, completed
// collections.
void Player::TakeGifts()
{
    constexpr std::int64_t day = 24 * hour, thursday = 3;
    const std::int64_t weekday = (world.clock.Now() / day + thursday) % 7 + 1;
    Ask(world, account, "claimfreeitem", "free_item_id=1");
    for (std::int32_t week = 1; week <= 53; ++week) // the server knows which one it is
        if (const std::string when = base::Concat("week=", week, "&day=", weekday);
            Ask(world, account, "caststreamvote", when + "&vote_index=0"))
            Ask(world, account, "claimstreamvotereward", when);
    for (const Json& item : Items(world.hidden.Records("vote_item")))
        Ask(world, account, "buystreamvotereward", base::Concat("stream_shop_item_id=", NumberOf(item, "id"_sym)));
    for (const Json& gate : Items(world.hidden.Records("time_gate")))
        if (account.Resets() >= resetsBeforeGates
            && !GateHistory(account).Has(base::Symbol(std::to_string(NumberOf(gate, "valdrun_id"_sym)))))
            Ask(world, account, "opentimegate", base::Concat("valdrun_id=", NumberOf(gate, "valdrun_id"_sym)));
    for (const Json& event : Items(world.hidden.Records("special_event")))
        Ask(world, account, "unlockeventyear", base::Concat("year=1&event_id=", NumberOf(event, "id"_sym)));
    for (const Json& currency : Items(world.definitions.Records("reset_currency")))
        Ask(world, account, "convertresetcurrency",
            base::Concat("target_currency_id=1&converted_currency_id=", NumberOf(currency, "id"_sym)));
    Ask(world, account, "claimallcollectionquestrewards", "");
    SpendGems(world, account);
}

// As in the game, there are none before the first adventure has ended.
void Player::GatherTokens(std::int32_t seconds)
{
    if (account.Resets() == 0)
        return;
    for (const Json& event : Items(world.hidden.Records("special_event")))
        if (const std::int64_t every = NumberOf(event["details"_sym]["event_token"_sym], "win_every"_sym);
            every > 0 && IsEventOn(world, NumberOf(event, "id"_sym)))
            Gain(EventTokens(world, account, NumberOf(event, "id"_sym)), seconds / every);
}

// --- What is new

void Player::Reach(std::int64_t area)
{
    if (area > highest) {
        highest = area;
        lastNewArea = today;
    }
}

void Player::LookRound()
{
    const auto nameOf = [&](std::string_view table, const Json& record, base::Symbol key) {
        return world.definitions.Find(table, NumberOf(record, key)).Read("name"_sym, std::string());
    };
    for (const Json& hero : Items(account.details["heroes"_sym]))
        if (NumberOf(hero, "level"_sym) > 0)
            Meet(nameOf("hero", hero, "hero_id"_sym));
    for (const Json& patron : Items(account.details["patrons"_sym]))
        Meet(nameOf("patron", patron, "patron_id"_sym));
    if (account.parties.size() > 1)
        Meet(base::Concat("party ", account.parties.size()));
    if (HasOpenedTrials(account))
        Meet("trials");
    for (const auto& [blessing, level] : Entries(account.details["reset_upgrade_levels"_sym]))
        Meet(world.definitions.Find("reset_upgrade", Json(blessing.Text()).To<std::int64_t>(0))
                .Read("name"_sym, std::string()));
}

void Player::Meet(const std::string& what)
{
    if (!what.empty() && known.insert(what).second)
        news += base::Concat(news.empty() ? "" : ", ", what);
}

void Player::Print()
{
    const auto owned = std::ranges::count_if(
        Items(account.details["heroes"_sym]), [](const Json& hero) { return hero.Read("owned"_sym, false); });
    std::int64_t blessings = 0;
    for (const auto& [id, level] : Entries(account.details["reset_upgrade_levels"_sym]))
        blessings += level.To<std::int64_t>(0);
    const Json& wicks = *FindRecord(account.details["reset_currencies"_sym], "currency_id"_sym, 1);
    std::printf("| %d | %lld | %d | %lld | %.0f | %lld | %s |\n", today, (long long)(highest), errandsDone,
        (long long)(owned), wicks.Read("total_earned"_sym, 0.0), (long long)(blessings), news.c_str());
    if (!news.empty()) {
        longestWait = std::max(longestWait, today - lastNews);
        lastNews = today;
    }
    news.clear();
}

}

int main(int count, char** arguments)
{
    std::setbuf(stdout, nullptr);
    const auto seed = count > 1 ? std::int32_t(base::ParseReal(arguments[1]).value_or(42)) : 42;
    const std::string_view only = count > 2 ? arguments[2] : "";
    for (const Pace& pace : paces) {
        if (!only.empty() && only != pace.name)
            continue;
        const base::Scoped<base::SeededRandom> luck(base::SharedRandom(), base::SeededRandom(seed)); // of chests
        World world;
        std::string error;
        if (!world.definitions.Load("content/tables", error) || !world.hidden.Load("content/tables/server", error)) {
            std::printf("%s\n", error.c_str());
            return 1;
        }
        std::printf("%d minutes a day:\n", (pace.evening + pace.morning) / 60);
        Player(seed, world, pace).PlayMonth();
    }
}
