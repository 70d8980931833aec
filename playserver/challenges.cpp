#include "playserver/challenges.h"

#include "base/text.h"
#include "playserver/events.h"
#include "playserver/patrons.h"
#include "playserver/rounds.h"
#include "playserver/seasons.h"

namespace playserver
{

namespace
{

std::int64_t IdOf(const Json& record)
{
    return record.Read("id"_sym, std::int64_t(0));
}

Round RoundOf(const World& world, const Json& set)
{
    return FindRound(set["when"_sym], world.clock.Now());
}

// Sets with "random" offer so many of their challenges a day.
bool IsOfOneDay(const Json& set, const Json& challenge)
{
    return challenge.Read("daily"_sym, false) || set["details"_sym].Read("random"_sym, std::int64_t(0)) > 0;
}

// The counter of a challenge. Each round and, for those of one day, each day has its own, since a client that goes on
// playing keeps the old ones.
std::string StatOf(
    const World& world, const Json& set, const Round& round, const Json& challenge, std::int64_t daysAgo = 0)
{
    std::string stat = base::Concat(
        "challenge_", IdOf(set), "_", round.number, "_", challenge.Read("challenge_id"_sym, std::string()));
    if (IsOfOneDay(set, challenge))
        stat += base::Concat("_day_", (world.clock.Now() - round.start) / secondsInDay - daysAgo);
    return stat;
}

struct Counter {
    const Json& challenge;
    std::string stat;
};

// All counters that clients may send. What was completed just before midnight may be told after it.
std::vector<Counter> CountersOf(const World& world, const Json& set, const Round& round)
{
    std::vector<Counter> counters;
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym])) {
        counters.push_back({challenge, StatOf(world, set, round, challenge)});
        if (IsOfOneDay(set, challenge))
            counters.push_back({challenge, StatOf(world, set, round, challenge, 1)});
    }
    return counters;
}

// The round that is on. `told` may also have counters of one that ended less than a day ago, like the week before; a
// season that is over pays nothing more.
std::vector<Round> RoundsToldOf(const World& world, const Json& set, const Json& told)
{
    const std::int64_t now = world.clock.Now(), yesterday = now - secondsInDay;
    const auto isTold = [&told](const Counter& one) { return !told[std::string_view(one.stat)].IsNothing(); };
    std::vector<Round> rounds;
    if (const Round last = FindRound(set["when"_sym], yesterday); last.IsOn(yesterday) && !last.IsOn(now)
        && !set["details"_sym].Has("season_id"_sym) && std::ranges::any_of(CountersOf(world, set, last), isTold))
        rounds.push_back(last);
    if (const Round round = RoundOf(world, set); round.IsOn(now))
        rounds.push_back(round);
    return rounds;
}

// The challenge's entry in "completed". One of a single day can be completed again when it comes back.
Json MarkOf(const Json& set, const Counter& counter)
{
    return IsOfOneDay(set, counter.challenge) ? Json(counter.stat) : counter.challenge["challenge_id"_sym];
}

const RoundKeys& Keys()
{
    static const RoundKeys keys{"challenge_set_id"_sym, "round"_sym};
    return keys;
}

// The account's record of a set in this round, or nothing.
const Json& ProgressIn(const Account& account, const Json& set, const Round& round)
{
    static const Json none;
    const Json* const record = FindRecordOf(round.number, account.details["challenge_sets"_sym], Keys(), IdOf(set));
    return record ? *record : none;
}

Json Timed(const World& world, const Json& set, const Round& round, std::int64_t zero)
{
    Json timed = set;
    timed.Set("start_seconds"_sym, round.start - zero);
    timed.Set("end_seconds"_sym, round.end - zero);
    Json& details = At(timed, "details"_sym);
    std::int64_t start = round.start;
    for (Json& week : ListAt(details, "weeks"_sym)) {
        week.Set("start_seconds"_sym, start - zero);
        start += 7 * secondsInDay;
        // The quests of a season can be finished until it ends.
        week.Set("end_seconds"_sym, (details.Has("season_id"_sym) ? round.end : start) - zero);
    }
    for (Json& challenge : ListAt(details, "challenges"_sym)) {
        challenge.Set("user_stat"_sym, StatOf(world, set, round, challenge));
        if (!challenge.Read("bonus"_sym, false))
            continue;
        const Round open = FindBonusTime(challenge, round);
        const std::int64_t now = world.clock.Now(); // clients count these from now in any case
        challenge.Set("start_seconds"_sym, open.start - now);
        challenge.Set("end_seconds"_sym, open.end - now);
    }
    return timed;
}

// The ids of those that a set with "random" offers today. A round is short: the next one goes on with others.
Json::List OfToday(const Json& set, std::int64_t now)
{
    const Json& details = set["details"_sym];
    const Json::List& all = Items(details["challenges"_sym]);
    const std::int64_t count = std::min<std::int64_t>(details.Read("random"_sym, std::int64_t(0)), std::ssize(all));
    const std::int64_t day = now / secondsInDay;
    Json::List ids;
    for (std::int64_t i = 0; i < count; ++i)
        ids.push_back(all[static_cast<std::size_t>((day * count + i) % std::ssize(all))]["challenge_id"_sym]);
    return ids;
}

// A client itself adds what a patron pays.
void Reward(const World& world, const Json& set, const Json& challenge, Account& account, Json::List& actions)
{
    const Json& details = set["details"_sym];
    const double points = challenge.Read("points"_sym, 0.0);
    if (const std::int64_t patron = details.Read("patron_id"_sym, std::int64_t(0)))
        AddToPatron(account, patron, Purse::Currency, points);
    else if (details.Has("season_id"_sym))
        CompleteQuest(world, account, set, challenge, actions);
    else if (details.Read("is_emergence"_sym, false)) {
        actions.push_back(AwardGems(world, account, IdOf(set), points));
        const Round round = RoundOf(world, set);
        const Json::List today = OfToday(set, world.clock.Now());
        const Json::List completed = CompletedChallenges(world, account, set);
        const auto isDone = [&](const Json& id) { return Holds(completed, id); };
        if (std::ranges::all_of(today, isDone) && Holds(today, challenge["challenge_id"_sym]))
            CompleteEmergenceDay(world, account, IdOf(set), (world.clock.Now() - round.start) / secondsInDay + 1);
    }
}

// Gives progress to the open ones of the lasting quests that follow this one, but completes none: clients do.
void PassOn(const World& world, const Json& set, const Round& round, const Json& quest, double left,
    const Json::List& completed, Json& stats, Json::List& actions)
{
    const Json& quests = set["details"_sym]["challenges"_sym];
    const std::int64_t id = NumberOf(quest, "challenge_id"_sym);
    for (std::int64_t next = id + 1; left > 0 && next / 10 == id / 10; ++next) {
        const Json* const follower = FindRecord(quests, "challenge_id"_sym, next);
        if (!follower)
            return;
        if (Holds(completed, (*follower)["challenge_id"_sym]))
            continue;
        Json& value = At(stats, StatOf(world, set, round, *follower));
        const double before = value.To(0.0);
        const double more = std::clamp(follower->Read("goal"_sym, 0.0) - 1 - before, 0.0, left);
        value = before + more;
        left -= more;
        Json& told = actions.emplace_back();
        told.Set("action"_sym, "update_challenge_stat");
        told.Set("challenge_set_id"_sym, IdOf(set));
        told.Set("challenge_id"_sym, next);
        told.Set("value"_sym, value);
    }
}

// A client itself gives the surplus of a lasting quest to the next one, but not that of a party in the background,
// which may go on with a quest that was completed meanwhile.
enum class Surplus : std::uint8_t { IsGiven, IsOpen };

void TakeSet(const World& world, const Json& set, const Round& round, Json stats, Surplus surplus, Account& account,
    Json::List& actions)
{
    Json& record = EnsureRecordOf(round.number, ListAt(account.details, "challenge_sets"_sym), Keys(), IdOf(set));
    Json kept = Json::Dictionary();
    for (const auto& [stat, value] :
        Entries(stats)) // to which week or day the player has been told of belongs here too
        if (stat.Text().starts_with("ChallengesNotification"))
            At(kept, stat.Text()) = value;
    for (const Counter& counter : CountersOf(world, set, round)) {
        const Json& challenge = counter.challenge;
        const Json value = stats[std::string_view(counter.stat)];
        if (value.IsNothing())
            continue;
        At(kept, counter.stat) = value;
        Json::List& completed = ListAt(record, "completed"_sym);
        const Json mark = MarkOf(set, counter);
        const double now = value.To(0.0), goal = challenge.Read("goal"_sym, 0.0);
        if (now < goal)
            continue;
        if (!Holds(completed, mark)) {
            completed.push_back(mark);
            Reward(world, set, challenge, account, actions);
        }
        const double before = record["stats"_sym].Read(base::Symbol(counter.stat), 0.0);
        if (surplus == Surplus::IsOpen && challenge.Read("milestone"_sym, false))
            PassOn(world, set, round, challenge, now - std::max(goal, before), completed, stats, actions);
    }
    record.Set("stats"_sym, std::move(kept));
}

enum class Told : std::uint8_t { First, Again };

void AddToSet(const World& world, const Json& set, const Round& round, const Json& changes, Told told, Account& account,
    Json::List& actions)
{
    const Json progress = ProgressIn(account, set, round);
    Json stats = progress["stats"_sym];
    bool isChanged = false;
    for (const Counter& counter : CountersOf(world, set, round)) {
        const std::string& stat = counter.stat;
        const Json& change = changes[std::string_view(stat)];
        if (!change.AsDictionary())
            continue;
        const Json& held = stats[std::string_view(stat)];
        double before = held.To(0.0);
        if (Holds(Items(progress["completed"_sym]), MarkOf(set, counter))) {
            // Clients drop or reset the counter of a completed quest. What a new report adds to it is surplus, and
            // counts on from the goal. When a report is told again and the counter is gone, it has been counted.
            if (told == Told::First)
                before = std::max(before, counter.challenge.Read("goal"_sym, 0.0));
            else if (held.IsNothing())
                continue;
        }
        constexpr std::int64_t add = 1, raise = 2;
        const double value = change.Read("value"_sym, 0.0);
        const std::int64_t function = NumberOf(change, "func"_sym);
        At(stats, stat) = function == add ? before + value : function == raise ? std::max(before, value) : value;
        isChanged = true;
    }
    if (isChanged)
        TakeSet(world, set, round, stats, Surplus::IsOpen, account, actions);
}

}

void TellChallengeDefines(const World& world, Times times, Json& defines)
{
    const std::int64_t zero = times == Times::Unix ? 0 : world.clock.Now();
    Json::List sets;
    for (const Json& set : Items(world.definitions.Records("challenge_set")))
        sets.push_back(Timed(world, set, RoundOf(world, set), zero));
    if (times == Times::Unix)
        defines.Set("current_time"_sym, world.clock.Now());
    defines.Set("challenge_set_defines"_sym, std::move(sets));
}

Json::List CompletedChallenges(const World& world, const Account& account, const Json& set)
{
    const Round round = RoundOf(world, set);
    const Json::List& marks = Items(ProgressIn(account, set, round)["completed"_sym]);
    Json::List ids;
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym]))
        if (Holds(marks, MarkOf(set, {challenge, StatOf(world, set, round, challenge)})))
            ids.push_back(challenge["challenge_id"_sym]);
    return ids;
}

// The account's counters. Those of completed challenges stand at the goal: clients drop them from their saves, but need
// them after a start to know what is completed.
Json CountersToTell(const World& world, const Account& account, const Json& set, const Round& round)
{
    Json stats = Entries(ProgressIn(account, set, round)["stats"_sym]);
    const Json::List completed = CompletedChallenges(world, account, set);
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym]))
        if (Holds(completed, challenge["challenge_id"_sym]))
            At(stats, StatOf(world, set, round, challenge)) = challenge["goal"_sym];
    return stats;
}

Json::List ChallengeSets(const World& world, const Account& account)
{
    const std::int64_t now = world.clock.Now();
    Json::List sets;
    for (const Json& set : Items(world.definitions.Records("challenge_set"))) {
        const Round round = RoundOf(world, set);
        if (!round.IsOn(now))
            continue;
        Json state = Json::Dictionary();
        std::int64_t left = round.next - now;
        const bool isSeason = set["details"_sym].Has("season_id"_sym);
        if (isSeason) {
            TellQuests(world, account, set, round, state);
            left = std::min(left, SecondsToNextDay(world, round));
        } else if (const Json::List today = OfToday(set, now); !today.empty()) {
            state.Set("random_challenges"_sym, today);
            left = std::min(left, secondsInDay - (now - round.start) % secondsInDay);
        }
        state.Set("stats"_sym, CountersToTell(world, account, set, round));
        Json& told = sets.emplace_back();
        told.Set("challenge_set_id"_sym, set["id"_sym]);
        told.Set("user_data"_sym, std::move(state));
        told.Set("current_week"_sym, // seasons number their weeks
            isSeason ? (now - round.start) / (7 * secondsInDay) + 1 : FindRound({}, now).number);
        told.Set("current_day"_sym, now / secondsInDay);
        told.Set("next_daily_quest_seconds"_sym, left);
    }
    return sets;
}

void AddToChallenges(const World& world, const Json& changes, Account& account, Json::List& actions, const Json* sets)
{
    for (const Json& set : Items(world.definitions.Records("challenge_set"))) {
        if (sets && !FindRecord(*sets, "challenge_set_id"_sym, IdOf(set)))
            continue;
        for (const Round& round : RoundsToldOf(world, set, changes))
            AddToSet(world, set, round, changes, sets ? Told::Again : Told::First, account, actions);
    }
}

void TellChallengeRewards(const World& world, const Json& changes, Account& account, Json::List& actions)
{
    for (const Json& set : Items(world.definitions.Records("challenge_set"))) {
        const Round round = RoundOf(world, set);
        const Json& details = set["details"_sym];
        const auto isChanged = [&](const Counter& one) { return changes.Has(base::Symbol(one.stat)); };
        if (!round.IsOn(world.clock.Now()) || std::ranges::none_of(CountersOf(world, set, round), isChanged))
            continue;
        if (details.Has("season_id"_sym))
            TellQuestRewards(world, account, set, actions);
        else if (details.Read("is_emergence"_sym, false))
            actions.push_back(AwardGems(world, account, IdOf(set), 0));
    }
}

void TakeChallenges(const World& world, const Json& save, Account& account, Json::List& actions)
{
    for (const Json& sent : Items(save["challenge_sets"_sym])) {
        const Json& set = world.definitions.Find("challenge_set", sent.Read("challenge_set_id"_sym, std::int64_t(-1)));
        const Json& stats = sent["user_data"_sym]["stats"_sym];
        if (set.AsDictionary())
            for (const Round& round : RoundsToldOf(world, set, stats))
                TakeSet(world, set, round, stats, Surplus::IsGiven, account, actions);
    }
}

}
