#pragma once

#include "game/names.h"

namespace game
{

// A price that grows with a level.
class ScalingCost
{
public:
    explicit ScalingCost(const Json&);

    double GetLevelCost(std::int32_t level) const; // whole

private:
    double base;
    double scaling;
};

}
