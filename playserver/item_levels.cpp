/*
 * Averages the levels of one hero's items in a single walk over the account's loot, and gives 0
 * for a hero without items.
 */
#include "playserver/item_levels.h"

#include "base/number.h"
#include "playserver/definitions.h"
#include "playserver/wire.h"

namespace playserver
{

std::int64_t AverageItemLevel(const Account& account, std::int64_t hero)
{
    double levels = 0, items = 0;
    for (const Json& item : Items(account.details["loot"_sym]))
        if (NumberOf(item, "hero_id"_sym) == hero) {
            // An enchant of 0 is level 1; an item without one adds 0 but still counts, so enchants
            // 4 and none give 5 / 2.
            levels += item.Has("enchant"_sym) ? item.Read("enchant"_sym, 0.0) + 1 : 0;
            ++items;
        }
    return items > 0 ? base::ToInt64(base::RoundEven(levels / items)) : 0;
}

}
