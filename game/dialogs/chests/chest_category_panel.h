#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class AllChestResultsCategory { Gold, NewEquipment, NewFeats, Buffs, DuplicateEquipment, Misc };

struct StackedLoot {
    std::vector<std::pair<Ref<ChestLootDetails>, std::int32_t>> LootAndCount;
    std::int32_t SeenRarities = 0;
};

}
