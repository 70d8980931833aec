#pragma once

#include "base/forward.h"

namespace playserver
{

// From now on this process ends when `parent` does, however that ends. False when `parent` didn't start it, or is gone.
// Ctrl+C is left to the parent: a game that was told to end still saves, and needs its server for that.
bool EndWithParent(std::int64_t parent);

}
