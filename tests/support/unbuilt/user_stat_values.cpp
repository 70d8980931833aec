/*
 * Answers for MonsterKills alone; other names give 0.
 */
#include "game/user/stats/user_stat_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT Quad UserStatHandler::GetStatValue(Symbol name) const
{
    return name == "MonsterKills"_sym ? Quad(MonsterKills) : 0;
}

}
