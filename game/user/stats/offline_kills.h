#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// How many monsters a party would have killed where nobody played, by their ids.
using OfflineKills = Dictionary<std::int32_t, std::int32_t>;

OfflineKills EstimateKills(const AreaDef&); // of an area that was completed
OfflineKills EstimateKills(const AreaDef&, std::int32_t seconds); // of one where the party stayed so long

}
