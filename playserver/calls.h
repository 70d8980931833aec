#pragma once

#include "playserver/visit.h"

// The table of what clients can ask. README.md tells how to add a call.
namespace playserver
{

using Handler = Json(Visit& visit);

// Whom a call needs: nobody, the account's key, or the one game that plays the account now.
enum class Needs : std::uint8_t { Nobody, Account, Player };

struct Call {
    std::string_view name; // compared without regard to case
    Handler& handler;
    Needs needs = Needs::Player;
};

// Nothing where there is no such call.
const Call* FindCall(std::string_view name);
std::span<const Call> AllCalls();

}
