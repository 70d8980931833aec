/*
 * Works out which run of each special event is on, keeps the account's progress in it and
 * describes both to a client. An event's "when" and the clock go through FindRound, which gives a
 * numbered round; event id and round number together, as named by Keys(), find the record in the
 * account's "event_details". What gives tokens or notes progress reaches that record through
 * RecordOfRun, which makes it if need be, while the functions that take a const account look it up
 * and cope with its absence. Tokens belong to the record of one run, but gems are a single total
 * in the account's "stats".
 */
#include "playserver/events.h"

#include "playserver/pages.h"
#include "playserver/rounds.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

constexpr std::int64_t piecesForYear = 6; // the first of the earlier years is free

const Json::List& Events(const World& world)
{
    return Items(world.hidden.Records("special_event"));
}

const RoundKeys& Keys()
{
    static const RoundKeys keys{"event_id"_sym, "event_instance"_sym};
    return keys;
}

// The years that the account has unlocked in any run of the event.
Json::List UnlockedYears(const Account& account, std::int64_t event)
{
    // Goes through the records of all runs, since a year may have been unlocked in an earlier one.
    // A year that several records list is taken once, so the size of the result can be used as a
    // count, as TellYears does.
    Json::List years;
    for (const Json& record : Items(account.details["event_details"_sym]))
        if (record["event_id"_sym] == Json(event))
            for (const Json& year : Items(record["unlocked_years"_sym]))
                if (std::ranges::find(years, year) == years.end())
                    years.push_back(year);
    return years;
}

Json& RecordOfRun(Account& account, const Json& event, const Round& round)
{
    const std::int64_t id = NumberOf(event, "id"_sym);
    // Collects the years of all runs and writes them into this run's record, so that a new run
    // starts with what was unlocked before. With none unlocked, the record gets no
    // "unlocked_years" at all.
    Json::List years = UnlockedYears(account, id);
    Json& record = EnsureRecordOf(round.number, ListAt(account.details, "event_details"_sym), Keys(), id);
    if (!years.empty())
        record.Set("unlocked_years"_sym, std::move(years));
    return record;
}

const Json& EventOfChallenges(const World& world, std::int64_t challengeSet)
{
    // Static, because the function returns a reference: a caller whose challenge set belongs to no
    // event gets this empty value, which must outlive the call.
    static const Json none;
    const auto event = std::ranges::find_if(Events(world),
        [=](const Json& one) { return NumberOf(one["details"_sym], "challenge_set_id"_sym) == challengeSet; });
    return event == Events(world).end() ? none : *event;
}

// The latest year is open from the start.
Json::List OpenYears(const Json& event, const Account& account)
{
    // Years are known by their place in the event's list, counted from 1, so the number of years
    // is also the number of the latest. With four years and the first unlocked, the result is [1,
    // 4]. An event without years gives [0], which matches no year.
    Json::List years = UnlockedYears(account, NumberOf(event, "id"_sym));
    years.push_back(std::ssize(Items(event["details"_sym]["years"_sym])));
    return years;
}

Json::List CompletedAdventures(const Json& event, const Account& account)
{
    // Follows the order of the event's years and not the order in which the account completed the
    // adventures.
    Json::List completed;
    for (const Json& year : Items(event["details"_sym]["years"_sym]))
        for (const Json& adventure : Items(year["adventure_ids"_sym]))
            if (std::ranges::find(account.completed, adventure.To<std::int64_t>(0)) != account.completed.end())
                completed.push_back(adventure);
    return completed;
}

// How much the account has of the favor that the event's adventures bring.
double FavorOf(const World& world, const Json& event, const Account& account)
{
    // The way leads from the event to its campaign, from there to the campaign's reset currency
    // and then to the account's purse for it. An account without such a purse has 0.
    const Json& campaign = world.definitions.Find("campaign", NumberOf(event["details"_sym], "campaign_id"_sym));
    const Json* const purse = FindRecord(
        account.details["reset_currencies"_sym], "currency_id"_sym, NumberOf(campaign, "reset_currency_id"_sym));
    return purse ? purse->Read("current_amount"_sym, 0.0) : 0;
}

// Returns the action that tells a client how many there are now.
Json AddGems(Account& account, const Json& event, double amount)
{
    // The total is shared by all events: the event given here only labels the answer. "owned" is
    // the new total and not what was added, so 30 gems and 12 more are told as 42.
    Json& earned = At(At(account.details, "stats"_sym), "corrupted_gems_earned"_sym);
    earned = earned.To(0.0) + amount;
    return Json::Dictionary{
        {"action"_sym, "corrupted_gems_data"}, {"event_id"_sym, event["id"_sym]}, {"owned"_sym, earned}};
}

Json Told(const World& world, const Account& account, const Json& event, const Round& round)
{
    const std::int64_t now = world.clock.Now();
    // Looks for a record without making one, because telling must not change the account. It stays
    // null until something has been noted for this run.
    const Json* const record
        = FindRecordOf(round.number, account.details["event_details"_sym], Keys(), NumberOf(event, "id"_sym));
    Json told;
    told.Set("event_id"_sym, event["id"_sym]);
    told.Set("event_instance"_sym, round.number);
    told.Set("name"_sym, event["name"_sym]);
    told.Set("description"_sym, event["description"_sym]);
    // The details are copied into the answer first and the links are completed in that copy, so
    // the world's definition keeps its own.
    Json& details = At(told, "details"_sym) = event["details"_sym];
    if (details.Has("years"_sym))
        for (Json& year : ListAt(details, "years"_sym))
            if (year.Has("spotlight_data"_sym))
                CompleteLink(world, At(year, "spotlight_data"_sym), "url"_sym);
    told.Set("active"_sym, 1);
    told.Set("total_duration"_sym, round.end - round.start);
    // The start is a point in time, but the two values after it count seconds from now. For a
    // round from 1000 to 5000, told at 1500, the duration is 4000, the start 1000 and the end in
    // 3500.
    told.Set("started_at"_sym, round.start);
    told.Set("ends_in"_sym, round.end - now);
    told.Set("end_purchases_in"_sym, round.end - now);
    told.Set("completed_adventure_ids"_sym, CompletedAdventures(event, account));
    told.Set("reset_currency"_sym, FavorOf(world, event, account));
    // Without a record the client still gets a dictionary, because the token time and the open
    // years are set on it in any case.
    Json user = record ? *record : Json(Json::Dictionary());
    user.Set("last_token_time"_sym, now); // a client drops a token for each interval since then
    // Writes to both the answer and the user data, so it has to run before the user data is moved
    // into the answer.
    TellYears(event, account, told, user);
    told.Set("user_data"_sym, std::move(user));
    return told;
}

}

void TellYears(const Json& event, const Account& account, Json& answer, Json& userData)
{
    // The cost list is empty in two cases: only the latest year is open, so the next one is free,
    // or all are open and nothing is left to buy. With four years, [4] costs nothing, [1, 4] asks
    // for 6 pieces and [1, 2, 3, 4] again has no cost.
    const Json::List open = OpenYears(event, account);
    Json::List cost;
    if (open.size() > 1 && open.size() < Items(event["details"_sym]["years"_sym]).size())
        cost.emplace_back().Set("time_gate_key_fragments"_sym, piecesForYear);
    answer.Set("next_year_unlock_cost"_sym, std::move(cost));
    userData.Set("unlocked_years"_sym, open);
}

void TellEvents(const World& world, const Account& account, Json& details)
{
    const std::int64_t now = world.clock.Now();
    Json::List told;
    // Points into the world's own list of events and not at a copy, so it can still be read after
    // the loop.
    const Json* next = nullptr;
    std::int64_t nextStart = 0;
    for (const Json& event : Events(world)) {
        const Round round = FindRound(event["when"_sym], now);
        if (round.IsOn(now))
            told.push_back(Told(world, account, event, round));
        // An emergence has a countdown of its own and doesn't compete for "next_event"; neither
        // does a mini event. Among the others the smallest round.next wins, and on a tie the one
        // that is listed first. All kinds are told above while they are on.
        if (event["details"_sym].Read("is_emergence_event"_sym, false))
            details.Set("next_emergence_start_time"_sym, round.next - now);
        else if (!event["details"_sym].Read("is_mini_event"_sym, false) && (!next || round.next < nextStart)) {
            next = &event;
            nextStart = round.next;
        }
    }
    details.Set("event_details"_sym, std::move(told));
    constexpr std::int64_t gem = 21533, merchant = 20651;
    details.Set("event_gem_graphic_data"_sym,
        Json::Dictionary{{"graphic_id"_sym, Json(gem)}, {"doodad_graphic_id"_sym, Json(gem)},
            {"inventory_graphic_id"_sym, Json(gem)}, {"gem_pile_graphic_id"_sym, Json(gem)},
            {"merchant_graphic_id"_sym, Json(merchant)}});
    // The key is left out when there are only emergences and mini events, or no events.
    if (next)
        details.Set("next_event"_sym, (*next)["id"_sym]);
}

bool IsEventOn(const World& world, std::int64_t event)
{
    return SecondsLeftInEvent(world, event) > 0;
}

std::int64_t SecondsLeftInEvent(const World& world, std::int64_t event)
{
    const Json& definition = world.hidden.Find("special_event", event);
    const std::int64_t now = world.clock.Now();
    const Round round = FindRound(definition["when"_sym], now);
    // The round is worked out before it is known whether the event exists, so the check for a
    // dictionary is what makes an unknown id give 0.
    return definition.AsDictionary() && round.IsOn(now) ? round.end - now : 0;
}

bool IsOfLockedYear(const World& world, const Account& account, std::int64_t adventure)
{
    for (const Json& event : Events(world)) {
        // Counts the years from 1, as OpenYears does; the two must agree. The first year that
        // lists the adventure decides, and later years and events aren't looked at. An adventure
        // of the second of four years is locked while [1, 4] are open, but not with [2, 4]. One
        // that belongs to no event isn't locked.
        std::int64_t number = 0;
        for (const Json& year : Items(event["details"_sym]["years"_sym])) {
            ++number;
            const Json::List& adventures = Items(year["adventure_ids"_sym]);
            if (std::ranges::find(adventures, Json(adventure)) == adventures.end())
                continue;
            const Json::List open = OpenYears(event, account);
            return std::ranges::find(open, Json(number)) == open.end();
        }
    }
    return false;
}

Json& EventRecord(const World& world, Account& account, std::int64_t event)
{
    const Json& definition = world.hidden.Find("special_event", event);
    if (definition.IsNothing())
        throw Refusal("There is no such event");
    // The event needn't be on. FindRound still gives a round, and the record is the one for that
    // round's number.
    return RecordOfRun(account, definition, FindRound(definition["when"_sym], world.clock.Now()));
}

Json& EventTokens(const World& world, Account& account, std::int64_t event)
{
    // Refuses an unknown event in the same way as EventRecord. The result refers to the number
    // inside the record, so a caller's change to it is a change to the account.
    return At(EventRecord(world, account, event), "event_tokens"_sym);
}

// As in play, there are none before the first reset, nor at home.
void GatherTokensAway(const World& world, Account& account, std::int64_t seconds)
{
    constexpr std::int64_t timesSlower = 20; // a day away brings as much as some 70 minutes of play
    const std::int64_t now = world.clock.Now();
    // An adventure of -1 means that the party is at home. One party that is out is enough, and it
    // doesn't matter in which adventure.
    if (account.Resets() == 0
        || std::ranges::none_of(account.parties, [](const Party& party) { return party.Adventure() != -1; }))
        return;
    for (const Json& event : Events(world)) {
        const Round round = FindRound(event["when"_sym], now);
        // The seconds of play for one token. Events without tokens have none, and skipping them
        // also keeps the division below from dividing by zero.
        const std::int64_t every = NumberOf(event["details"_sym]["event_token"_sym], "win_every"_sym);
        if (every <= 0 || !round.IsOn(now))
            continue;
        Json& record = RecordOfRun(account, event, round);
        // While a clock was ahead, it has paid for the time until then.
        const std::int64_t from = std::max({now - seconds, round.start, NumberOf(record, "away_paid_until"_sym)});
        // Happens when the time up to now was paid already, for example with "away_paid_until" at
        // 5000 and a clock that was since set back to 4000. The mark then stays at 5000, so the
        // same time isn't paid twice.
        if (from >= now)
            continue;
        record.Set("away_paid_until"_sym, now);
        // Whole tokens only. With one token in 210 seconds of play, one away takes 4200 seconds,
        // so a day of 86400 brings 20. The mark above has already moved to now, so the seconds
        // left over don't count towards the next time.
        const std::int64_t found = (now - from) / (every * timesSlower);
        // The same number goes to two places: the first is what the player has, the second what is
        // still to be told by TokensFromAway. Clearing the second later doesn't take any tokens
        // away.
        Gain(At(record, "event_tokens"_sym), found);
        Gain(At(record, "tokens_from_away"_sym), found);
    }
}

Json TokensFromAway(const World& world, const Account& account)
{
    const std::int64_t now = world.clock.Now();
    // Made a dictionary at once, so that the answer is an empty one and not nothing when there is
    // no news.
    Json tokens = Json::Dictionary();
    for (const Json& event : Events(world))
        if (const Json* const record = FindRecordOf(FindRound(event["when"_sym], now).number,
                account.details["event_details"_sym], Keys(), NumberOf(event, "id"_sym)))
            if (const std::int64_t found = NumberOf(*record, "tokens_from_away"_sym); found > 0)
                At(tokens, event.Read("id"_sym, std::string())) = found;
    return tokens;
}

void ForgetTokensFromAway(Account& account)
{
    // Clears the records of all runs, not just the latest that TokensFromAway reads, so no old
    // count is left behind. The tokens themselves stay.
    for (Json& record : RecordsAt(account.details, "event_details"_sym))
        if (record.Has("tokens_from_away"_sym))
            record.Set("tokens_from_away"_sym, 0);
}

Json AwardGems(const World& world, Account& account, std::int64_t challengeSet, double amount)
{
    // The challenge set serves only to find the event that the action names; the amount goes to
    // the account's one total.
    return AddGems(account, EventOfChallenges(world, challengeSet), amount);
}

void CompleteEmergenceDay(const World& world, Account& account, std::int64_t challengeSet, std::int64_t day)
{
    const Json& event = EventOfChallenges(world, challengeSet);
    Json& record = RecordOfRun(account, event, FindRound(event["when"_sym], world.clock.Now()));
    // Nothing here looks whether the day is in the list already, so a caller should come once for
    // each day.
    At(record, "completed_quest_days"_sym).Append(day);
}

namespace
{

// How much more the client has found in this event than it had told before. Its totals of what is left aren't taken:
// they may lack what was awarded or paid here.
std::int64_t TakeFound(const Json& sent, Json& before)
{
    constexpr std::int64_t most = std::numeric_limits<std::int32_t>::max();
    // The stored count is brought into range first, because std::clamp below needs a lower bound
    // that isn't above the upper one.
    const std::int64_t known = std::clamp<std::int64_t>(before.To<std::int64_t>(0), 0, most);
    // The count can only rise. If 40 were known and 55 are sent, 15 are new and 55 is remembered.
    // The same save sent again brings 0, and so does a smaller count such as 30, which leaves 40
    // in place.
    const std::int64_t found = std::clamp(sent.To<std::int64_t>(0), known, most);
    before = found;
    return found - known;
}

}

void TakeEvents(const World& world, const Json& save, Account& account, Json::List& actions)
{
    const std::int64_t now = world.clock.Now();
    for (const Json& sent : Items(save["events"_sym])) {
        const Json& event = world.hidden.Find("special_event", NumberOf(sent, "event_id"_sym));
        // The round is compared by its number and not with IsOn, which is what lets a save count
        // after the end. A save without an instance reads as -1.
        const Round round = FindRound(event["when"_sym], now);
        // The last save comes after the event's end, and gems that were found until then stay.
        if (!event.AsDictionary() || sent.Read("event_instance"_sym, std::int64_t(-1)) != round.number)
            continue;
        Json& record = RecordOfRun(account, event, round);
        if (sent.Has("event_tokens_found"_sym))
            Gain(At(record, "event_tokens"_sym),
                TakeFound(sent["event_tokens_found"_sym], At(record, "tokens_found"_sym)));
        else if (sent.Has("event_tokens"_sym)) // an older game tells only what is left
            record.Set("event_tokens"_sym, std::max<std::int64_t>(0, NumberOf(sent, "event_tokens"_sym)));
        if (!sent.Has("event_gems_earned"_sym))
            continue;
        // Has a counter of its own in the record, "gems_dropped", since the total in "stats" also
        // holds gems that were awarded here and could not show what is new.
        const std::int64_t found = TakeFound(sent["event_gems_earned"_sym], At(record, "gems_dropped"_sym));
        // The action is sent even when nothing new was found, so a client that repeats a save
        // still learns the total.
        actions.push_back(AddGems(account, event, static_cast<double>(found)));
    }
}

}
