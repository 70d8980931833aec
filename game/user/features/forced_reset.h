#pragma once

#include "game/app/forward.h"

namespace game
{

// For a party whose adventure has ended under it: pauses it and offers the reset, which can't be refused. Safe to
// repeat while the offer is open.
void ForceReset(QuellaneGameInstance&);

}
