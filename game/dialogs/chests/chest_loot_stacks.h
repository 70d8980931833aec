#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// Loot in which equal things lie on one stack. New equipment and duplicates of the same item are neighbours.
struct ChestLootStacks {
    explicit ChestLootStacks(const ChestLootList& loot);

    ChestLootList Representatives; // the first entry of each stack
    std::vector<std::int32_t> Counts; // for each stack
    std::vector<std::int32_t> StackOf; // for each entry
};

}
