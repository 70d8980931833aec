/*
 * Counts each operator new on the calling thread, with malloc and free doing the work, unless
 * OSTVARS_SANITIZE is defined.
 */
#include "tests/support/allocations.h"

#include <cstdlib>
#include <new>

static thread_local std::size_t allocations;

std::size_t Allocations()
{
    return allocations;
}

#ifndef OSTVARS_SANITIZE
void* operator new(std::size_t size)
{
    ++allocations;
    // For 0 bytes malloc may return null, which would be taken for failure.
    if (void* memory = std::malloc(size > 0 ? size : 1))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}
#endif
