#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// A named rule whose settings each feature reads by itself.
class GameRuleDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;

    Symbol RuleName;
    Json Rule; // always a dictionary
};

}
