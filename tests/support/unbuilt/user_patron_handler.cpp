/*
 * Reads no patron data, whatever the record holds.
 */
#include "game/user/features/user_patron_handler.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void UserPatronHandler::ReadData(const Json&) { }

}
