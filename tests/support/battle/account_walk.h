#pragma once

#include "playserver/world.h"
#include "tests/support/battle/sensible_player.h"

// A player with an account of the play server: the battles are real ones, and all else goes through the server's calls.

struct Way {
    std::int32_t goal = 0; // the area to complete
    std::int64_t preferred = 0; // a hero
    Specializations specializations = Specializations::ForOneself;
    std::int32_t patience = 20 * 60; // so many seconds in one area
    std::int32_t evening = std::numeric_limits<std::int32_t>::max(); // so many seconds altogether
    std::int32_t away = 0; // and then the game is closed for so many
    double clicks = 1; // a second
    std::int32_t secondsBetweenPurchases = 15;
};

struct Outcome {
    std::int32_t seconds = 0, defeats = 0;
    std::int32_t played = 0, area = 0; // the highest area when the game was closed, and when it opened again
    std::string walls, bosses;
};

struct Return {
    bool isCompleted;
    double favor; // of any kind
};

// False when the server denies or refuses the call. `form` is like "patron_id=1&count=2".
bool Ask(playserver::World&, playserver::Account&, std::string_view call, std::string_view form);

// Patrons and their perks, silver chests for the other gems, and everything opened. Returns the number of chests.
std::int32_t SpendGems(playserver::World&, playserver::Account&);

// The area to complete, for a patron or for nobody (0).
std::int32_t GoalOf(const base::Json& adventure, std::int64_t patron);

// Plays the party's adventure, and changes the account as the game's saves would.
Outcome Walk(std::int32_t seed, playserver::World&, playserver::Account&, std::int64_t party, const Way&);

// Ends the party's adventure, and buys blessings for the favor.
Return GoHome(playserver::World&, playserver::Account&, std::int64_t party);
