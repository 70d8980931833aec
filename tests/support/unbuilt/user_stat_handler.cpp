/*
 * Turns a stat name into a symbol without translating it.
 */
#include "game/user/stats/user_stat_handler.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT Symbol UserStatHandler::TranslateStatNameForBetterAccess(std::string_view name)
{
    return Symbol(name);
}

}
