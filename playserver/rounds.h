#pragma once

#include "playserver/wire.h"

namespace playserver
{

inline constexpr std::int64_t secondsInDay = 86'400;

// One turn of what comes again by itself.
struct Round {
    std::int64_t number = 0; // never the same again
    std::int64_t start = 0, end = 0; // Unix time
    std::int64_t next = 0; // when the one after it starts

    bool IsOn(std::int64_t now) const { return now >= start && now < end; }
};

// The latest turn that has begun. `when` says in days how often, when and how long: {"every": 28, "from": 7, "days":
// 14} is the second and the third week of four. Without it: a week, every week. Weeks begin on Monday, as days do at
// midnight in Greenwich.
Round FindRound(const Json& when, std::int64_t now);

}
