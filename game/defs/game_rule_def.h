#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class GameRuleDef : public engine::DataDef
{
public:
    Symbol RuleName;
    Json Rule; // always a dictionary
};

}
