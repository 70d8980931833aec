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

// Before the first large file is read: threads of its own take so much memory from the system, in advance, for
// BulkMemory and for slabs. Fresh memory takes longer to arrive than to be filled, above all on virtual machines. Does
// nothing when called again, since what isn't used stays.
void TakeMemoryAhead(std::size_t size);

// How often this thread has asked for memory, for tests of what must not do so once it is warm. With the sanitizers it
// stays 0.
std::size_t Allocations();

}
