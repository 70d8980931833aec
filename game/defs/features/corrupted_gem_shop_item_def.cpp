/*
 * Reads a shop item in two steps: ReadData() keeps the loot records raw, and AllDataLoaded() later
 * makes the loot details from them.
 */
#include "game/defs/features/corrupted_gem_shop_item_def.h"

#include "engine/foundation/safe_read.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

void CorruptedGemShopItemDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    lootData = SafeRead::ListObject(record, "loot_details"_sym);
    ShopData = record["properties"_sym]["shop_data"_sym];
}

void CorruptedGemShopItemDef::AllDataLoaded()
{
    // Cleared first, so that a repeated call does not double the list.
    LootDetails.clear();
    for (const Json& data : lootData)
        if (data.AsDictionary())
            LootDetails.push_back(New<ChestLootDetails>(data, true));
}

}
