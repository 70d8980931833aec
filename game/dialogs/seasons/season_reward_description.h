#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// What the player gets, in a sentence. Empty for what isn't defined.
std::string DescribeSeasonReward(const SeasonRewardDef& reward);

}
