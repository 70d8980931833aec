#pragma once

#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

class StandardMonsterSpawner : public MonsterSpawner
{
public:
    explicit StandardMonsterSpawner(const Json& = {});
};

}
