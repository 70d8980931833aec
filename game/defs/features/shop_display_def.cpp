/*
 * Fills a shop display from one JSON record, merging tags and display symbol from two levels and
 * keeping the details as raw JSON.
 */
#include "game/defs/features/shop_display_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void ShopDisplayDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Tags.clear();
    Display = {};
    // Values beside "application" win.
    for (const Json* source : {&record["application"_sym], &record}) {
        if (source->Has("tags"_sym))
            Tags = SafeRead::ListSymbol(*source, "tags"_sym);
        // The value so far is the default, so a level without the key keeps what the earlier one
        // set.
        Display = SafeRead::GetSymbol(*source, "display"_sym, Display);
    }
    Data = record["details"_sym];
}

}
