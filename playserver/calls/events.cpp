/*
 * Opens the years of an event to a player, for a price or for free, and reports the challenge
 * sets.
 */
#include "playserver/events.h"

#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/challenges.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

constexpr std::int64_t tokensWithYear = 5000; // beside a year that isn't free

}

Json UnlockEventYear(Visit& visit)
{
    const std::int64_t id = visit.GetNumber("event_id"), year = visit.GetNumber("year");
    const Json& event = visit.world.hidden.Find("special_event", id);
    if (year < 1 || year > std::ssize(Items(event["details"_sym]["years"_sym])))
        throw Refusal("This event has no such year");
    Account& account = visit.Change();
    // This first telling gives the state to check against: the cost of the next year and the years
    // already open.
    Json now, user;
    TellYears(event, account, now, user);
    const Json::List& open = Items(user["unlocked_years"_sym]);
    if (!IsEventOn(visit.world, id) || std::ranges::find(open, Json(year)) != open.end())
        throw Denial("This year can't be unlocked");
    const Json::List& cost = Items(now["next_year_unlock_cost"_sym]);
    Json::List actions;
    // An empty cost means a free year: nothing is paid and no tokens come with it.
    if (!cost.empty()) {
        Pay(visit.world, account, cost.front());
        Gain(EventTokens(visit.world, account, id), tokensWithYear);
        Json& given = actions.emplace_back(); // there is no other word for it
        given.Set("action"_sym, "remove_event_tokens");
        given.Set("event_id"_sym, id);
        // A negative removal stands for a gain, here of 5000 tokens.
        given.Set("removed"_sym, -tokensWithYear);
    }
    At(EventRecord(visit.world, account, id), "unlocked_years"_sym).Append(year);

    Json answer = Accept();
    answer.Set("okay"_sym, true);
    // Told again after the year was added, so that the answer has it among the open ones.
    TellYears(event, account, answer, answer);
    answer.Set("actions"_sym, std::move(actions));
    return answer;
}

Json GetChallengeSetDetails(Visit& visit)
{
    Json answer = Accept();
    // The request's flag chooses between Unix times and times counted from now.
    TellChallengeDefines(visit.world, visit.request.Flag("challenge_sets_no_deltas") ? Times::Unix : Times::FromNow,
        At(answer, "defines"_sym));
    answer.Set("challenge_sets"_sym, ChallengeSets(visit.world, visit.GetAccount()));
    return answer;
}

}
