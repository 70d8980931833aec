#pragma once

#include "playserver/wire.h"

namespace playserver
{

inline constexpr std::int64_t secondsInDay = 86'400;

// One turn of something that comes again and again, like a season.
struct Round {
    std::int64_t number = 0; // never the same again
    std::int64_t start = 0, end = 0; // Unix time
    std::int64_t next = 0; // start of the round after this one

    bool IsOn(std::int64_t now) const { return now >= start && now < end; }
};

// The latest turn that has begun. `when` says in days how often, when and how long: {"every": 28, "from": 7, "days":
// 14} is the second and the third week of four. Without it: a week, every week. Weeks begin on Monday, as days do at
// midnight in Greenwich.
Round FindRound(const Json& when, std::int64_t now);

// Accounts keep a record for each round, so that a clock that was wrong for a while costs nothing. These are the names
// of what comes again, like {"id", "round"}.
struct RoundKeys {
    base::Symbol id, round;
};
const Json* FindRecordOf(std::int64_t round, const Json& list, RoundKeys, std::int64_t id); // may be absent
// Makes the record if need be, and puts it at the end of the list. Of many the one that was used longest ago is
// forgotten, not the oldest: a clock that was ahead again and again leaves records that are newer than the present one.
Json& EnsureRecordOf(std::int64_t round, Json::List& list, RoundKeys, std::int64_t id);

}
