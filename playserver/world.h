#pragma once

#include "playserver/accounts.h"
#include "playserver/definitions.h"
#include "playserver/settings.h"

namespace playserver
{

// All that the calls work with. The server lets one call in at a time.
struct World {
    Settings settings;
    Clock clock;
    Definitions definitions;
    Accounts accounts;
    std::string address; // "http://127.0.0.1:8600/"
};

}
