#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

using ChestLootList = std::vector<Ref<ChestLootDetails>>;

// Loot that a Buy… call has already granted, only to be shown; empty after a failure, which the player has seen.
using LootCallback = Callback<void(const ChestLootList&)>;

}
