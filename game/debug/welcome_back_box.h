#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Tells in a message box what a party won while nobody played, until the battle screen has its summary.
void ShowWelcomeBackBox(const NotificationDef& won, Callback<void(bool)> closed);

}
