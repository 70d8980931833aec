#pragma once

#include "playserver/world.h"

// The account as a client reads it.
namespace playserver
{

// A new account, on its way into the first adventure.
Account NewAccount(World& world, std::string_view deviceId);

// Adds a party, which waits on the map.
Party& AddParty(Account& account);

// Gives the account what came into the game since it was last played, takes off what its heroes no longer have, and
// settles its flasks of the trials.
void Complete(const World& world, Account& account);

// The time of the last save before the clock went back to an earlier one, or 0 if it hasn't. Either it was ahead then
// or it is behind now, so for a day nothing is undone that a later time has brought.
std::int64_t TimeBeforeClockWentBack(const World& world, const Account& account);

// The number of line-ups that can be stored for each campaign.
constexpr std::int64_t mostFormations = 20;

// How long the party hasn't been played, with what was too short for a catch-up before.
std::int64_t SecondsAway(const Party& party, std::int64_t now);

// The "details" of a game that plays as `instance`.
Json UserDetails(const World& world, const Account& account, std::int64_t instance);
Json PartyDetails(const World& world, const Account& account, const Party& party);

}
