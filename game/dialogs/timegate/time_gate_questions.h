#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

// Before a party goes through a time gate: it has to be on no adventure, and its patron stays behind. `go` isn't called
// if the player thinks better of it.
void AskToEnterTimeGate(QuellaneGameInstance& party, Callback<void()> go);

}
