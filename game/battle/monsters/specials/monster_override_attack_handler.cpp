/*
 * Stores the battle, the monster and its target, which must be set before DoOverrideAttack uses
 * them.
 */
#include "game/battle/monsters/specials/monster_override_attack_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"

namespace game
{

void MonsterOverrideAttackHandler::Setup(OstvarsGameController& party, Monster& monster, Hero* hero)
{
    controller = &party;
    source = &monster;
    target = hero;
}

}
