#pragma once

#include <cstdint>

namespace engine
{

// The order of a SortedList's keys.
enum class DuplicateKeyComparer : std::uint8_t { Ascending, Descending };

}
