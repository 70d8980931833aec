#pragma once

#include "base/forward.h"

namespace playserver
{

// From now on this process ends when `parent` does, however that ends. False when `parent` didn't start it, or is gone.
// A game that was told to end still saves, and needs its server for that: Ctrl+C is left to the parent, and when the
// system ends all programs, this one waits a few seconds.
bool EndWithParent(std::int64_t parent);

}
