#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// Something that is counted for each user.
class StatDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;

    Symbol Name;
    bool IsInstancedStat = false; // each party counts by itself
};

}
