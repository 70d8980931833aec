/*
 * Turns a repeating schedule and the clock into a numbered turn, and finds or makes the record for
 * such a turn in a list kept in order of last use.
 */
#include "playserver/rounds.h"

namespace playserver
{

Round FindRound(const Json& when, std::int64_t now)
{
    // Day 0 of Unix time was a Thursday, so day 4 was a Monday. With every 28, from 7 and days 14,
    // turns begin on days 11, 39 and 67; day 45 gives number 1, start 39 and end 53.
    constexpr std::int64_t firstMonday = 4 * secondsInDay;
    const auto time = [&](base::Symbol key, std::int64_t days) {
        return std::max<std::int64_t>(0, when.Read(key, days)) * secondsInDay;
    };
    const std::int64_t every = std::max(time("every"_sym, 7), secondsInDay);
    const std::int64_t first = firstMonday + time("from"_sym, 0);
    Round round;
    round.number = now < first ? -1 : (now - first) / every;
    round.start = first + round.number * every;
    round.end = round.start + std::min(time("days"_sym, 7), every);
    round.next = round.start + every;
    return round;
}

const Json* FindRecordOf(std::int64_t round, const Json& list, RoundKeys keys, std::int64_t id)
{
    const auto isMeant = [=](const Json& one) { return one[keys.id] == Json(id) && one[keys.round] == Json(round); };
    const auto found = std::ranges::find_if(Items(list), isMeant);
    return found == Items(list).end() ? nullptr : &*found;
}

Json& EnsureRecordOf(std::int64_t round, Json::List& list, RoundKeys keys, std::int64_t id)
{
    constexpr std::ptrdiff_t mostRounds = 12;
    const auto isOfSame = [=](const Json& one) { return one[keys.id] == Json(id); };
    const auto isMeant = [=](const Json& one) { return isOfSame(one) && one[keys.round] == Json(round); };
    if (const auto found = std::ranges::find_if(list, isMeant); found != list.end()) {
        // Rotating keeps the others in order, so the first record of an id is the one to forget.
        std::rotate(found, found + 1, list.end());
        return list.back();
    }
    if (std::ranges::count_if(list, isOfSame) >= mostRounds)
        list.erase(std::ranges::find_if(list, isOfSame));
    Json& begun = list.emplace_back();
    begun.Set(keys.id, id);
    begun.Set(keys.round, round);
    return begun;
}

}
