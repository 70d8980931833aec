#pragma once

#include <cstddef>

namespace base
{

// While one exists, what this thread allocates lies side by side in large pages: a fraction of the time for hundred
// thousands of small blocks. A page goes back to the system once all its blocks are freed, so use it only for what
// lives about equally long. Sanitizer builds allocate as usual, so that each block is checked.
class BulkMemory
{
public:
    BulkMemory();
    ~BulkMemory();
    BulkMemory(const BulkMemory&) = delete;
};

// How often this thread has asked for memory, for tests of what must not do so once it is warm. With the sanitizers it
// stays 0.
std::size_t Allocations();

}
