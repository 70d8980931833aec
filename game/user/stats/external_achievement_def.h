#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ExternalAchievementDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string InternalStatName;
    double RequiredAmount = 0;
    std::string XboxID;
    std::int32_t PS4ID = 0;
};

}
