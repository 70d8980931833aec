#pragma once

#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

class OgreHowdahMonsterSpawner : public MonsterSpawner
{
public:
    OgreHowdahMonsterSpawner(std::int32_t monsterID, const Json&);
};

}
