#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class StaticMonstersInfo : public MinAreaChange
{
public:
    Dictionary<Symbol, Json> MonsterDataByName;
};

}
