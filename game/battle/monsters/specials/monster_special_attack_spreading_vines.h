#pragma once

#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Entangles a hero. From one who can't move already the vines spread to his neighbours.
class MonsterSpecialAttackSpreadingVines : public MonsterSpecialAttackHandler
{
public:
    bool ActivateMelee(const Json& details) override;
};

}
