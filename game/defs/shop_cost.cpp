/*
 * Reads the price of an item in a patron's shop and formats its total in patron currency.
 */
#include "game/defs/shop_cost.h"

#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"

namespace game
{

// CurrentAmount isn't read and stays 1, so a fresh cost shows the price of one item. At 250 each,
// setting it to 3 makes the total text stand for 750.
ShopCost::ShopCost(const Json& data)
    : PatronCurrency(SafeRead::Double(data, "patron_currency"_sym)),
      PremiumItemID(SafeRead::Int(data, "premium_item_id"_sym)),
      ChestTypeID(SafeRead::Int(data, "chest_type_id"_sym)),
      Count(SafeRead::Int(data, "count"_sym))
{
}

std::string ShopCost::PatronCurrencyString() const
{
    return engine::Utils::FormatBigNumber(TotalPatronCurrency(), false, 6);
}

}
