/*
 * Gives a handler its controller and monster, which the shown arrivals need before Activate.
 */
#include "game/battle/monsters/specials/monster_special_spawn_handler.h"

#include "game/battle/monsters/monster.h"

namespace game
{

void MonsterSpecialSpawnHandler::Setup(OstvarsGameController& party, Monster& monster)
{
    controller = &party;
    source = &monster;
}

}
