/*
 * Reports that no patron is active. The four answers must agree, since a caller may test just one:
 * null, false, id 0 and tier 0.
 */
#include "game/user/party/user_instance_patron_handler.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT PatronDef* UserInstancePatronHandler::ActivePatron() const
{
    return nullptr;
}

UNBUILT bool UserInstancePatronHandler::HasPatronActive() const
{
    return false;
}

UNBUILT std::int32_t UserInstancePatronHandler::ActivePatronID() const
{
    return 0;
}

UNBUILT std::int32_t UserInstancePatronHandler::ActiveTier() const
{
    return 0;
}

}
