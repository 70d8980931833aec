#include "base/slabs.h"

#include "base/large_pages.h"

#include <new>

namespace base::detail
{

namespace
{

constexpr std::size_t step = 32;
constexpr std::size_t classes = 129; // up to 4 KiB
constexpr std::size_t slabSize = 2 * 1024 * 1024; // one large page: many small ones take long to map

struct FreeBlock {
    FreeBlock* next;
};
constinit FreeBlock* freeBlocks[classes] = {};
constinit char* slabAt = nullptr;
constinit std::size_t slabLeft = 0;

}

std::uint16_t SizeClass([[maybe_unused]] std::size_t size)
{
#ifndef OSTVARS_SANITIZE
    const std::size_t wanted = (size + step - 1) / step;
    if (wanted < classes)
        return static_cast<std::uint16_t>(wanted);
#endif
    return 0;
}

void* Allocate(std::size_t size, std::uint16_t sizeClass)
{
    if (sizeClass == 0)
        return ::operator new(size, std::align_val_t(16));
    if (FreeBlock* block = freeBlocks[sizeClass]) {
        freeBlocks[sizeClass] = block->next;
        return block;
    }
    const std::size_t bytes = sizeClass * step;
    if (slabLeft < bytes) {
        slabAt = static_cast<char*>(::operator new(slabSize, std::align_val_t(slabSize)));
        PreferLargePages(slabAt, slabSize);
        slabLeft = slabSize;
    }
    void* memory = slabAt;
    slabAt += bytes;
    slabLeft -= bytes;
    return memory;
}

void Free(void* memory, std::uint16_t sizeClass)
{
    if (sizeClass == 0)
        ::operator delete(memory, std::align_val_t(16));
    else
        freeBlocks[sizeClass] = new (memory) FreeBlock{freeBlocks[sizeClass]};
}

}
