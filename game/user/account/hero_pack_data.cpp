/*
 * Reads a pack for a hero from JSON and words its price, preferring the price of the premium item
 * with the pack's id.
 */
#include "game/user/account/hero_pack_data.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

HeroPackData::HeroPackData(const Json& data)
    : ItemID(SafeRead::Int(data, "item_id"_sym)),
      Name(SafeRead::GetString(data, "name"_sym)),
      Description(SafeRead::GetString(data, "description"_sym)),
      Cost(SafeRead::Double(data, "cost"_sym)),
      ChestCount(SafeRead::Int(data, "chest_count"_sym)),
      ShinyCount(SafeRead::Int(data, "shiny_count"_sym)),
      IncludesGE(SafeRead::Bool(data, "includes_ge"_sym))
{
}

std::string HeroPackData::DisplayCost() const
{
    const PremiumItemDef* const item = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(ItemID);
    const std::string price = item ? item->DisplayCost() : std::string();
    // An unknown item and an item without a price text both end up here. The cost is a double, so
    // dividing keeps the cents: 499 becomes 4.99.
    return price.empty() ? base::Concat("$", Cost / 100) : price;
}

}
