#pragma once

#include "game/battle/monsters/monster_generator.h"
#include "game/names.h"

namespace game
{

class TimedOptionMonsterGenerator : public MonsterGenerator
{
public:
    explicit TimedOptionMonsterGenerator(const Json&);
};

}
