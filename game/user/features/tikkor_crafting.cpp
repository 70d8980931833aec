/*
 * Returns a fixed crafting cost for the rarities listed; other values get the largest int32, so
 * adding to the result would overflow.
 */
#include "game/defs/items/rarity.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

std::int32_t UserTikkorHandler::GetCraftingCostByRarity(Rarity rarity)
{
    switch (rarity) {
    case Rarity::Trash:
        return 0;
    case Rarity::Common:
        return 10;
    case Rarity::Uncommon:
        return 50;
    case Rarity::Rare:
        return 250;
    default:
        return std::numeric_limits<std::int32_t>::max();
    }
}

}
