#pragma once

#include "playserver/visit.h"

// The table of what clients can ask. README.md tells how to add a call.
namespace playserver
{

using Handler = Json(Visit& visit);

// Whom a call needs: nobody, whoever has the server's token, the account's key, or the one game that plays the account
// now.
enum class Needs : std::uint8_t { Nobody, Token, Account, Player };

struct Call {
    std::string_view name; // compared without regard to case
    Handler& handler;
    Needs needs = Needs::Player;
};

// Nothing where there is no such call.
const Call* FindCall(std::string_view name);
std::span<const Call> AllCalls();

// Looking at a password takes a third of a second, so it is done on another thread before the call is served. Returns
// what the password has to be compared with (CheckedPassword::against); nothing for calls without one, and when that
// has been done.
std::optional<std::string> PasswordToCheck(const World&, const Request&);

}
