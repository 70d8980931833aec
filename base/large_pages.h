#pragma once

#include <cstddef>
#include <cstdint>
#include <sys/mman.h>

namespace base
{

// For memory that is about to be filled: the system hands it out in large pages, which takes far less time.
inline void PreferLargePages(void* memory, std::size_t size)
{
    constexpr std::uintptr_t page = 4096;
    const auto start = reinterpret_cast<std::uintptr_t>(memory);
    const std::uintptr_t first = (start + page - 1) / page * page, end = (start + size) / page * page;
    if (first < end)
        madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE); // NOLINT(performance-no-int-to-ptr)
}

}
