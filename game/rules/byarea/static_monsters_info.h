#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

// Monsters that stand in the area from the start.
class StaticMonstersInfo : public MinAreaChange
{
public:
    explicit StaticMonstersInfo(const Json&);

    Dictionary<Symbol, Json> MonsterDataByName;
};

}
