/*
 * Keeps the server's reference time in a plain variable and passes the handler's integers on to
 * its adventure data.
 */
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

// When an adventure began, for rules that count its time.
namespace game
{

namespace
{

// One value for all UserData objects: 0 at first, then whatever was set last, also across tests of
// one program.
std::uint32_t serverTime;

}

UNBUILT std::uint32_t UserData::ServerReferenceTime() const
{
    return serverTime;
}
UNBUILT void UserData::SetServerReferenceTime(std::uint32_t to)
{
    serverTime = to;
}

UNBUILT std::int32_t UserInstanceObjectiveHandler::GetAdventureSpecificIntData(Symbol key, std::int32_t fallback) const
{
    return const_cast<UserInstanceObjectiveHandler*>(this)->AdventureSpecificData().Read(key, fallback);
}
UNBUILT void UserInstanceObjectiveHandler::SetAdventureSpecificIntData(Symbol key, std::int32_t value)
{
    AdventureSpecificData().Set(key, value);
}

}
