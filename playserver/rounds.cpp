#include "playserver/rounds.h"

namespace playserver
{

Round FindRound(const Json& when, std::int64_t now)
{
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

}
