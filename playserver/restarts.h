#pragma once

#include "playserver/world.h"

// An automation core ends its party's adventure at a certain area and begins it again, also while the player is away.
namespace playserver
{

struct Restarts {
    std::int64_t count = 0;
    double favor = 0; // the favor that they earned
    Json gains; // gems and chests, as GainsSince tells them
    Json details; // of the last one, as for a reset by the player
};

// Ends the party's run and begins the same adventure again, `times` times: all runs were like this one. Stops before a
// start that the account can't pay. The actions tell the client who went home, and what was won and paid.
Restarts RestartAdventure(const World&, Account&, Party&, std::int64_t times, Json::List& actions);

// Takes what the adventure costs; false, and nothing is taken, when there is too little.
bool PayFor(const World&, Account&, const Json& adventure);

// Adds to the number of restarts since the player last ended an adventure.
void CountRestarts(Party&, std::int64_t more);

}
