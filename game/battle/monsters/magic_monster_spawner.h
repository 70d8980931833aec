#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

class MagicMonsterSpawner : public MonsterSpawner
{
public:
    MagicMonsterSpawner(engine::Drawable& source, const Json&);
    MagicMonsterSpawner(Monster& source, const Json&);
};

}
