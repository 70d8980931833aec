#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ChallengeWeek : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t StartSeconds = 0;
    std::int32_t EndSeconds = 0;
    engine::SimpleTimeRemaining TimeUntilStart;
    engine::SimpleTimeRemaining TimeUntilEnds;
    bool Active() const;
    std::string TitleText;
    bool Future() const;
    bool Past() const;
};

}
