/*
 * Stores the battle and the monster, which an ability's Activate relies on.
 */
#include "game/battle/monsters/specials/monster_special_ability_handler.h"

#include "game/battle/monsters/monster.h"

namespace game
{

void MonsterSpecialAbilityHandler::Setup(OstvarsGameController& party, Monster& monster)
{
    controller = &party;
    source = &monster;
}

}
