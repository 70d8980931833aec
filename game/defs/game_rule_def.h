#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class GameRuleDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Symbol RuleName;
    Json Rule; // always a dictionary
};

}
