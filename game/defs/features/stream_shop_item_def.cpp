/*
 * Reads an item of a week's shop and asks that week whether it has been purchased.
 */
#include "game/defs/features/stream_shop_item_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/features/stream_week_def.h"

namespace game
{

// GetCost returns a reference, so a cost object has to exist even before the first read.
StreamShopItemDef::StreamShopItemDef() : cost(New<Cost>()) { }

void StreamShopItemDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "stream_shop_item_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    AdditionalGraphicIDs = SafeRead::ListInt(record, "additional_graphic_ids"_sym);
    // Makes a new object on each read, so a reference taken from GetCost earlier doesn't follow.
    cost = New<Cost>(record["cost"_sym]);
}

bool StreamShopItemDef::Purchased() const
{
    // An item without a week counts as not purchased.
    return Week && std::ranges::find(Week->PurchasedShopItems, ID) != Week->PurchasedShopItems.end();
}

}
