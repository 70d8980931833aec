/*
 * Holds one trials difficulty; a campaign subtracts its damage from ZhavarrHealth to get the
 * health that remains.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/names.h"

namespace game
{

class TrialsDifficultyDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string ShortName;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::int32_t Points = 0;
    std::int64_t ZhavarrHealth = 0;
    std::vector<Cost> CostOptions;
};

}
