#pragma once

#include <cstdint>

namespace base
{

// Hears of listeners that come to events and leave them, and of new lists. Null while nobody measures the program.
inline void (*listenersChanged)(std::int32_t by, bool isNewList) = nullptr;

}
