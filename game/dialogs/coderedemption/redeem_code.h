#pragma once

#include "game/battle/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// Sends a code to the server. The caller gets the rewards, to show and credit them; none after a refusal, which a box
// explains.
void RedeemCode(std::string_view code, OstvarsGameController* controller,
    Callback<void(const std::optional<ChestLootList>& loot)> done);

}
