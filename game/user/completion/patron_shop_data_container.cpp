/*
 * Looks up patrons and their shop items by scanning the server's list; whatever isn't found there
 * gives false, for both questions.
 */
#include "game/user/completion/patron_shop_data_container.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"

namespace game
{

bool PatronShopDataContainer::GetIsPatronAvailable(std::int32_t patronID) const
{
    for (const Json& patron : patrons.Items())
        if (SafeRead::Int(patron, "patron_id"_sym) == patronID)
            return SafeRead::Bool(patron, "unlocked"_sym);
    return false;
}

// Other reasons are no purchase: it may come back, or the patron doesn't know the player well enough.
bool PatronShopDataContainer::GetIsPatronShopItemSoldOut(std::int32_t patronID, std::int32_t itemID) const
{
    // Shop items are keyed by their id as text, so 12 is looked up as "12".
    const Symbol key(base::Concat(itemID));
    for (const Json& patron : patrons.Items())
        if (SafeRead::Int(patron, "patron_id"_sym) == patronID && SafeRead::Bool(patron, "unlocked"_sym)
            && patron["shop_items"_sym].Has(key)) {
            const Json& item = patron["shop_items"_sym][key];
            return !SafeRead::Bool(item, "available"_sym)
                && SafeRead::GetString(item, "reason"_sym) == "already_purchased_max_allowed_amount";
        }
    // Also reached for a locked patron, whose items therefore don't count as sold out.
    return false;
}

}
