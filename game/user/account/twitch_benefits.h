#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// What the account may still claim for watching streams, of the server's list of benefits.
ChestLootList ReadTwitchRewards(const Json& benefits);

}
