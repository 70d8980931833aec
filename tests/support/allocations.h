#pragma once

#include <cstddef>

// How often this thread has asked for memory, for tests of what must not do so once it is warm. With the sanitizers,
// which count for themselves, it stays 0.
std::size_t Allocations();
