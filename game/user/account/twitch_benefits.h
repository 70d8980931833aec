#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// The rewards for watching streams that the account can still claim, from the server's list of benefits.
ChestLootList ReadTwitchRewards(const Json& benefits);

}
