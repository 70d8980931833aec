#pragma once

#include "playserver/world.h"

// The account as a client reads it.
namespace playserver
{

// A new account, on its way into the first adventure.
Account NewAccount(World& world, std::string_view deviceId);

// Adds a party, which waits on the map.
Party& AddParty(Account& account);

// Gives the account what came into the game since it was last played, and settles its flasks of the trials.
void Complete(const World& world, Account& account);

// The time of the last save, if the clock showed an earlier one when the account was read then. Either it was ahead or
// it is behind now: what a later time has brought isn't taken back for a day. Otherwise 0.
std::int64_t TimeBeforeClockWentBack(const Account& account);

// The number of line-ups that can be stored for each campaign.
constexpr std::int64_t mostFormations = 20;

// The "details" of a game that plays as `instance`.
Json UserDetails(const World& world, const Account& account, std::int64_t instance);
Json PartyDetails(const World& world, const Account& account, const Party& party);

}
