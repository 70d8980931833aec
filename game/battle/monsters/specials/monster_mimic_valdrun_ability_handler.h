#pragma once

#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class MonsterMimicValdrunAbilityHandler : public MonsterSpecialAbilityHandler
{
public:
    HeroDef* Mimic() const;
};

}
