#pragma once

#include "base/event.h"

namespace engine
{

// A list of listeners that may change it while it calls them.
template <class... A>
using ActionList = base::ActionList<void(A...)>;

}
