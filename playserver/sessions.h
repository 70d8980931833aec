#pragma once

#include "playserver/wire.h"

namespace playserver
{

// An account is played by one running game at a time: whoever reads the details with the newest key takes it over, and
// the calls of the one before are refused from then on.
struct Session {
    std::int64_t issued = 0; // the newest key
    std::int64_t current = 0; // the key that plays

    // What a client sends instead of a key: none was served; keep the one I have; only look.
    static constexpr std::int64_t noKey = 0, keep = -2, look = -999;

    std::int64_t Issue();

    // Whether a client that sends this key, and until now called itself `instance`, may read the details and play.
    bool Take(std::int64_t key, std::int64_t instance);
};

}
