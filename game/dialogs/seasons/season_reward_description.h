#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A text that says what the player gets. Empty if its definition is missing.
std::string DescribeSeasonReward(const SeasonRewardDef& reward);

}
