#pragma once

#include "game/battle/forward.h"

namespace game
{

// Writes every text about upgrades and abilities of the party's heroes into a file and opens it: for proofreading.
void ListEffectDescriptions(OstvarsGameController&);

}
