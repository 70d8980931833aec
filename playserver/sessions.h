#pragma once

#include "playserver/wire.h"

namespace playserver
{

// The game that plays an account. There is one at a time: a game that reads the details with the newest key takes the
// account over, and the calls of the one before are refused from then on.
struct Session {
    std::int64_t issued = 0; // the newest key
    std::int64_t current = 0; // the key that plays

    // Values that a client sends instead of a key: it has none yet, it keeps its own, or it only looks.
    static constexpr std::int64_t noKey = 0, keep = -2, look = -999;

    std::int64_t Issue();

    // Whether a client that sends this key, and until now called itself `instance`, may read the details and play.
    bool Take(std::int64_t key, std::int64_t instance);
};

}
