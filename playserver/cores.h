#pragma once

#include "playserver/world.h"

namespace playserver
{

// The core that works in a party learns from every area that the party gets further. Returns what it learned, which the
// client counts by itself while the party plays in front of the player. Each new level brings a chest with pieces, of
// which an action tells.
std::int64_t TeachCore(const World&, Account&, std::int64_t party, std::int64_t areas, Json::List& actions);

}
