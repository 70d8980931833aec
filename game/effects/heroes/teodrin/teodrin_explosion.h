#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Shows an explosion if anybody sees the party. It does no damage.
void ShowTeodrinExplosion(OstvarsGameController&, std::int32_t graphicID, Vector2 place);

}
