#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class StatDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Symbol Name;
    bool IsInstancedStat = false; // kept by each party
};

}
