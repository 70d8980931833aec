#pragma once

#include "playserver/visit.h"

// The table of what clients can ask. README.md tells how to add a call.
namespace playserver
{

using Handler = Json(Visit& visit);

// The caller that a call needs: anybody, one with the server's token, one with the account's key, or the game that
// plays the account now.
enum class Needs : std::uint8_t { Nobody, Token, Account, Player };
// What a caller without the token is told.
inline constexpr std::string_view needsToken
    = "This play server is private. \"To play with friends\" in playserver/README.md tells how to get in.";

struct Call {
    std::string_view name; // compared without regard to case
    Handler& handler;
    Needs needs = Needs::Player;
};

// The call of this name, or nothing.
const Call* FindCall(std::string_view name);
std::span<const Call> AllCalls();

// Looking at a password takes a third of a second, so it is done on another thread before the call is served. Returns
// what the password has to be compared with (CheckedPassword::against); nothing for calls without one, and when that
// has been done.
std::optional<std::string> PasswordToCheck(const World&, const Request&);

}
