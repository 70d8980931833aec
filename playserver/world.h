#pragma once

#include "playserver/accounts.h"
#include "playserver/definitions.h"
#include "playserver/line_limit.h"
#include "playserver/settings.h"

namespace playserver
{

// Opens an account once to another installation of the game.
struct LinkCode {
    std::string code;
    std::int64_t account = 0;
    std::int64_t until = 0;
};

// The number of new names in JSON that clients have sent. Names stay in memory until the server ends, so there is a
// limit: one for the account that was the first to send something, which is the player's own, and one for all others
// together.
struct NewNames {
    std::int64_t player = 0;
    std::uint32_t ofPlayer = 0;
    std::uint32_t ofOthers = 0;
};

// All that the calls work with. Calls are served one after the other.
struct World {
    Settings settings;
    Clock clock;
    Definitions definitions;
    Definitions hidden; // tables that clients don't get: codes, and what is given out unasked
    Accounts accounts;
    Json shopLooks; // colours and fonts that a developer's client has worked out for the shop: {"skin_7": {…}}
    std::vector<LinkCode> linkCodes;
    std::string address; // "http://127.0.0.1:8600/"
    NewNames newNames;
    mutable base::Dictionary<std::string, LineLimit> contentLimits; // by warning

    // Warns of content that this server can't serve. Every call may meet it again.
    void WarnOfContent(std::string line) const;
};

}
