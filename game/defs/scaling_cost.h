#pragma once

#include "game/names.h"

namespace game
{

class ScalingCost
{
public:
    explicit ScalingCost(const Json&);
    double GetLevelCost(std::int32_t level) const; // whole
};

}
