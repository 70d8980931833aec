#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"

namespace game
{

void ShowRevival(OstvarsGameController&, FormationSlot&); // smoke and a flare

}
