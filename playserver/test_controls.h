#pragma once

#include "playserver/clock.h"
#include "playserver/wire.h"

#include <deque>

namespace playserver
{

// Controls for tests: they let calls go wrong in every way that a client may see.
class TestControls
{
public:
    // The treatment of the next calls of a name, instead of serving them or before that.
    struct Plan {
        std::string call; // empty: any
        std::int64_t times = 1;
        std::optional<std::string> text; // the whole answer
        bool drop = false; // the line is cut
        std::optional<std::int64_t> cut; // number of bytes of the answer that get through
        bool hang = false; // no answer comes
        std::int64_t delay = 0; // milliseconds
    };

    void SetClock(Clock* serverClock) { clock = serverClock; }

    // From the body of a test's call. False when it makes no sense.
    bool Expect(const Json& plan); // {"call": "softreset", "times": 2, "answer": {…} | "raw": "…" | "drop": true |
                                   // "cut": 100 | "hang": true | "delay_ms": 500}
    bool MoveClock(const Json& move); // {"now": 1760000000} or {"forward": 600}

    Plan Take(std::string_view call);

    // The calls that arrived, oldest first, without their secrets.
    void Note(const Request& request, std::string_view method, std::string_view outcome);
    Json Log() const;

private:
    std::deque<Plan> plans;
    std::deque<Json> log;
    Clock* clock = nullptr; // the server's
};

}
