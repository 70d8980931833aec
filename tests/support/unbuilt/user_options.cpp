/*
 * Ignores changes to a party's auto-progress setting and stores nothing.
 */
#include "game/user/account/user_options.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void UserOptions::SetAutoProgress(QuellaneGameInstance&, bool, bool) { }

}
