#pragma once

#include "base/slabs.h"

namespace base
{

// For the lists of objects that come and go in play. Main thread only.
template <class T>
using SlabVector = std::vector<T, detail::SlabAllocator<T>>;

}
