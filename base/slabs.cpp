/*
 * Hands out small blocks by size class, from large slabs that are cut up piece by piece and never
 * returned. A freed block goes on the list of its class and serves the next request. These lists
 * and the current slab are plain variables without a lock, so size classes other than 0 are for
 * the main thread. Other threads allocate with operator new, and the slab blocks they free wait on
 * atomic lists until Allocate collects them.
 */
#include "base/slabs.h"

#include "base/large_pages.h"
#include "base/slabs_for_all.h"

#include <atomic>
#include <new>
#include <unistd.h>

namespace base::detail
{

namespace
{

constexpr std::size_t slabSize = 2 * 1024 * 1024; // one large page: many small ones take long to map
constexpr std::size_t addresses = std::size_t(1) << 47; // what the system gives to a program

// Lies inside the freed block itself, so the lists need no memory of their own.
struct FreeBlock {
    FreeBlock* next;
};
constinit FreeBlock* freeBlocks[slabClasses] = {};
constinit char* slabAt = nullptr;
constinit std::size_t slabLeft = 0;

// Which large pages are slabs, a bit for each. Only the few words that are used take memory.
constinit std::uint64_t slabs[addresses / slabSize / 64] = {};
// Blocks that workers have freed.
constinit std::atomic<FreeBlock*> freedElsewhere[slabClasses] = {};

bool IsInSlab(const void* memory)
{
    // Address 0x40200000 is in page 513, which is bit 1 of word 8. The access is atomic because
    // workers look here while the main thread may be marking a new slab.
    const std::size_t page = reinterpret_cast<std::uintptr_t>(memory) / slabSize;
    return std::atomic_ref(slabs[page / 64]).load(std::memory_order_relaxed) >> page % 64 & 1;
}

bool IsMainThread()
{
    constinit static thread_local int found = -1;
    if (found < 0)
        found = gettid() == getpid();
    return found != 0;
}

}

static_assert(__STDCPP_DEFAULT_NEW_ALIGNMENT__ >= 16); // what a plain new must do, too

void* Allocate(std::size_t size, std::uint16_t sizeClass)
{
    if (sizeClass == 0)
        return ::operator new(size);
    // Takes the whole list of the workers in one step, and only when the own list is empty. The
    // acquire pairs with the release in FreeForAll, so the next pointers written there are
    // visible.
    if (!freeBlocks[sizeClass] && freedElsewhere[sizeClass].load(std::memory_order_relaxed))
        freeBlocks[sizeClass] = freedElsewhere[sizeClass].exchange(nullptr, std::memory_order_acquire);
    if (FreeBlock* block = freeBlocks[sizeClass]) {
        freeBlocks[sizeClass] = block->next;
        return block;
    }
    // A request for 100 bytes has class 4 and takes 128. As all pieces are multiples of 32, the
    // next one stays aligned.
    const std::size_t bytes = sizeClass * slabStep;
    if (slabLeft < bytes) {
        slabAt = static_cast<char*>(TakeLargePage());
        if (!slabAt) {
            // Must be aligned to its size: one bit in slabs then covers exactly this slab.
            slabAt = static_cast<char*>(::operator new(slabSize, std::align_val_t(slabSize)));
            PreferLargePages(slabAt, slabSize);
        }
        const std::size_t page = reinterpret_cast<std::uintptr_t>(slabAt) / slabSize;
        std::atomic_ref(slabs[page / 64]).fetch_or(std::uint64_t(1) << page % 64, std::memory_order_relaxed);
        slabAt += largePageHeader;
        slabLeft = slabSize - largePageHeader;
    }
    void* memory = slabAt;
    slabAt += bytes;
    slabLeft -= bytes;
    return memory;
}

void Free(void* memory, std::uint16_t sizeClass)
{
    if (sizeClass == 0)
        ::operator delete(memory);
    else
        freeBlocks[sizeClass] = new (memory) FreeBlock{freeBlocks[sizeClass]};
}

void* AllocateForAll(std::size_t size)
{
    // Class 0 leads to operator new, which any thread may call.
    const std::uint16_t sizeClass = IsMainThread() && !HasBulkMemory() ? SizeClass(size) : 0;
    return Allocate(size, sizeClass);
}

void FreeForAll(void* memory, std::size_t size)
{
    // The address decides, not the size: a small block may have come from operator new if a worker
    // made it.
    if (!IsInSlab(memory))
        return ::operator delete(memory, size);
    const std::uint16_t sizeClass = SizeClass(size);
    if (IsMainThread())
        return Free(memory, sizeClass);
    std::atomic<FreeBlock*>& freed = freedElsewhere[sizeClass];
    auto* const block = new (memory) FreeBlock{freed.load(std::memory_order_relaxed)};
    // When another thread was faster, the failed exchange writes the new head into block->next, so
    // the loop needs no body.
    while (!freed.compare_exchange_weak(block->next, block, std::memory_order_release, std::memory_order_relaxed)) { }
}

}
