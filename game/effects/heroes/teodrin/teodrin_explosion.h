#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Only shows one, where anybody sees the party.
void ShowTeodrinExplosion(OstvarsGameController&, std::int32_t graphicID, Vector2 place);

}
