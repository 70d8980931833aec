/*
 * Describes one week of a challenge set and tells from two countdowns whether it is to come,
 * running or over.
 */
#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// One week of a challenge set.
class ChallengeWeek : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t StartSeconds = 0;
    std::int32_t EndSeconds = 0;
    engine::SimpleTimeRemaining TimeUntilStart;
    engine::SimpleTimeRemaining TimeUntilEnds;
    std::string TitleText;
    bool IsLastWeek = false;
    // Future wins over the end countdown, so at a given moment just one of Future, Active and Past
    // holds.
    bool Future() const { return TimeUntilStart.Active(); }
    bool Active() const { return !Future() && TimeUntilEnds.Active(); }
    bool Past() const { return !Future() && !TimeUntilEnds.Active(); }
};

}
