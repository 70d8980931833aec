#pragma once

#include <cstddef>
#include <cstdint>

// Memory for what the main thread makes and frees all the time: objects, closures, lists of listeners. It is given out
// in size classes from slabs, and what is freed serves the next of its class. Sanitizer builds use plain allocations,
// so that each is checked.
namespace base::detail
{

constexpr std::size_t slabStep = 32;
constexpr std::size_t slabClasses = 257; // up to 8 KiB

// 0: too large for a slab
constexpr std::uint16_t SizeClass([[maybe_unused]] std::size_t size)
{
#ifndef OSTVARS_SANITIZE
    const std::size_t wanted = (size + slabStep - 1) / slabStep;
    if (wanted < slabClasses)
        return static_cast<std::uint16_t>(wanted);
#endif
    return 0;
}
void* Allocate(std::size_t size, std::uint16_t sizeClass); // aligned to 16 bytes
void Free(void* memory, std::uint16_t sizeClass);

// For the vectors of objects.
template <class T>
struct SlabAllocator {
    using value_type = T;
    SlabAllocator() = default;
    template <class U>
    SlabAllocator(const SlabAllocator<U>&)
    {
    }
    T* allocate(std::size_t count)
    {
        return static_cast<T*>(Allocate(count * sizeof(T), SizeClass(count * sizeof(T))));
    }
    void deallocate(T* memory, std::size_t count) { Free(memory, SizeClass(count * sizeof(T))); }
    bool operator==(const SlabAllocator&) const = default;
};

}
