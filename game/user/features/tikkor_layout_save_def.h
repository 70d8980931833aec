#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class TikkorLayoutSaveDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SaveId = -1;
    std::int32_t CoreId = -1; // −1 when new
    std::string Name;
    std::vector<std::vector<std::int32_t>> Grid;
    void Init(const TikkorLayoutSaveDef&); // copies all four. == ignores the grid.
};

}
