/*
 * Works out a price that is multiplied by a fixed factor for each level, from a base and a factor
 * read from JSON.
 */
#include "game/defs/scaling_cost.h"

#include "engine/foundation/safe_read.h"

namespace game
{

ScalingCost::ScalingCost(const Json& data)
    : base(SafeRead::Double(data, "base_cost"_sym)),
      scaling(SafeRead::Double(data, "scaling"_sym))
{
}

double ScalingCost::GetLevelCost(std::int32_t level) const
{
    // Level 0 costs the base itself. With base 10 and scaling 1.5, level 3 gives 33.75, rounded
    // down to 33.
    return std::floor(base * std::pow(scaling, level));
}

}
