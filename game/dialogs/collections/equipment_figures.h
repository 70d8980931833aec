#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/items/rarity.h"
#include "game/names.h"

namespace game
{

// Figures about the equipment of some heroes. Averages of nothing are 0.
struct EquipmentFigures {
    explicit EquipmentFigures(std::span<Hero* const> heroes);

    std::int32_t Items = 0;
    std::int32_t Legendary = 0; // of them
    double ItemLevels = 0; // the sum
    double HighestItemLevel = 0;
    std::int32_t LegendaryLevels = 0; // the sum
    std::int32_t HighestLegendaryLevel = 0;
    double AverageItemLevel = 0;
    double AverageRarity = 0; // 1 is common, 5 legendary
};

}
