#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

class TRexMonsterSpawner : public MonsterSpawner
{
public:
    TRexMonsterSpawner(Monster& source, const Json&);
};

}
