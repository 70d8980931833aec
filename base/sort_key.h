#pragma once

#include "base/forward.h"

namespace base
{

std::string SortKey(std::string_view name); // sorts names regardless of case and accents

}
