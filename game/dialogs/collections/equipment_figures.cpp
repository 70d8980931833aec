/*
 * Adds up the loot of the given heroes in one pass in the constructor, then derives the averages
 * from the sums.
 */
#include "game/dialogs/collections/equipment_figures.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"

namespace game
{

EquipmentFigures::EquipmentFigures(std::span<Hero* const> heroes)
{
    double rarities = 0;
    for (const Hero* const hero : heroes)
        for (const LootDef* const item : hero->Loot()) {
            // Levels count from 1: no enchant gives 1, an enchant of 4 gives 5.
            const double level = item->Enchant.value_or(0) + 1;
            // Items without a legendary part add 0 to the sum and cannot raise the maximum.
            const std::int32_t legendaryLevel = item->Legendary ? item->Legendary->Level : 0;
            ++Items;
            Legendary += item->IsLegendary();
            ItemLevels += level;
            HighestItemLevel = std::max(HighestItemLevel, level);
            LegendaryLevels += legendaryLevel;
            HighestLegendaryLevel = std::max(HighestLegendaryLevel, legendaryLevel);
            rarities += double(item->RarityValue());
        }
    if (Items > 0) {
        AverageItemLevel = ItemLevels / Items;
        AverageRarity = rarities / Items;
    }
}

}
