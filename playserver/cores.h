#pragma once

#include "playserver/world.h"

namespace playserver
{

// The core that works in a party learns from every area that the party gets further. Returns what it learned, which the
// client counts by itself while the party plays in front of the player.
std::int64_t TeachCore(Account&, std::int64_t party, std::int64_t areas);

}
