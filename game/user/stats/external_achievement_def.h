#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// An achievement of a store or console: a statistic of the account that must reach an amount.
class ExternalAchievementDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Symbol InternalStatName;
    double RequiredAmount = 0;
    std::string XboxID;
    std::int32_t PS4ID = 0;
};

}
