#pragma once

#include <cstdint>

namespace engine
{

// How a SortedList orders its keys.
enum class DuplicateKeyComparer : std::uint8_t { Ascending, Descending };

}
