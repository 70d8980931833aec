#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Books what the server has sold for gems: grants the item named by the answer's `idKey` and takes the gems. Gives the
// card to show; no card when the server refused.
ChestLootList BookGemPurchase(UserData&, const Json& answer, Symbol idKey, std::string_view analyticsType,
    const Callback<void(std::int32_t id)>& grant);

}
