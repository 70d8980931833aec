#pragma once

#include "game/battle/monsters/monster_generator.h"
#include "game/names.h"

namespace game
{

class ConstantMonsterGenerator : public MonsterGenerator
{
public:
    explicit ConstantMonsterGenerator(const Json&);
};

}
